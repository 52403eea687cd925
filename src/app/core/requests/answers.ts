export interface Page<T> {
  items: T[];
  metadata: { total: number; unreadCount?: number };
}

/** A record whose fields belong to its own screens. */
export interface AnyRecord {
  id?: number | string;
  [field: string]: any;
}
