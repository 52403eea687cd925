import { HTTPException } from 'hono/http-exception';

/** Ends a request with what the user shall read. */
export function refuse(status: 400 | 401 | 403 | 404 | 409 | 410 | 418 | 422, message: string): never {
  throw new HTTPException(status, { res: Response.json({ message }, { status }) });
}
