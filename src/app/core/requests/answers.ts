export interface Page<T> {
  items: T[];
  metadata: { total: number; unreadCount?: number };
}
