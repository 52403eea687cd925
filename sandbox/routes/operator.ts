/*
 * Serves the world's shared list of reminders and marks them all as seen in one step, replacing
 * the list with flagged copies that later reads return.
 */
import { Hono } from 'hono';

import type { World } from '../world';
import type { Signed } from './caller';

/** What operators ask for at sign-in. */
export function operatorRoutes(world: World) {
  return new Hono<Signed>()
    .patch('/admin/reminders/seen', (c) => {
      world.reminders = world.reminders.map((reminder) => ({ ...reminder, isSeenByUser: true }));
      return c.json({ success: true });
    })
    .get('/admin/reminders/:page', (c) => c.json({ reminders: world.reminders }));
}
