/** A notification template; the editor starts a new one from an empty object. */
export type NotificationTemplate = Record<string, unknown>;
