import { HTTPException } from 'hono/http-exception';

/** Ends a request with a message for the user. */
export function refuse(status: 400 | 401 | 403 | 404 | 409 | 410 | 418 | 422, message: string): never {
  throw new HTTPException(status, { res: Response.json({ message }, { status }) });
}
