export interface Notification {
  id: number;
  isSeenByUser?: boolean;
  isSeenByAdmin?: boolean;
  [field: string]: any;
}
