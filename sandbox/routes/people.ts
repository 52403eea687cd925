/*
 * Serves two groups of Hono routes over one shared `world` object: a group for visitors with a
 * registration link, and a group that relies on a caller already being set in the context.
 * Handlers read and change the arrays in `world` directly, so a change made by one request is seen
 * by the next, in either group. Most changes follow the same path: find the record, check that the
 * caller may touch it, alter it in place, then answer with JSON. A failed lookup or check goes
 * through `refuse`, which ends the request, so checks have to come before the change they guard.
 * Notes and reminders are tied together, since saving a note also adds or drops its reminder.
 */
import { type Context, Hono } from 'hono';

import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';
import type { AdminNote } from '../../src/app/domain/notes/notes.action';
import {
  EProfileActionStatus,
  type FieldChange,
  type ProfileChangeRequest,
} from '../../src/app/domain/onboarding/profile.action';

import { type World, push } from '../world';
import { findByEmail } from '../world/people';
import { allOfficers, officersOf } from '../world/officers';
import { newReference } from '../world/ledger';
import { refuse } from '../refuse';
import { ownDetails } from './account';
import { type WithCaller, companyFor, demandCompany, demandPermission, isOperator } from './caller';
import { byId, paged } from './paged';

const { profileChanges } = endpoints;

/** Registration data for people who aren't signed in. */
export function publicRoutes(world: World) {
  /** A link's token is the reference of the user it was sent to. */
  const findInvitedUser = (token: string) =>
    world.people.find(({ record }) => record.reference === token)?.record ?? refuse(404, 'There is no such link.');

  // Narrows a full user record to what a visitor may see. The email is added separately from what
  // `ownDetails` picks, and of the company only its name is given.
  const publicDetails = ({ reference, profile, company }: UserRecord) => ({
    reference,
    profile: { ...ownDetails(profile), email: profile?.email },
    company: { companyName: company?.companyName },
  });

  return new Hono()
    .get(agreedEndpoints.registration.one, (c) =>
      c.json({ user: publicDetails(findInvitedUser(c.req.param('token'))) }),
    )
    .post(agreedEndpoints.registration.details, async (c) => {
      const user = findInvitedUser(c.req.param('token'));
      // The submitted profile passes through `ownDetails` before the merge, and comes last in the
      // spread, so its values replace the stored ones while other stored fields stay.
      user.profile = { ...user.profile, ...ownDetails((await c.req.json()).profile) };
      return c.json({ user: publicDetails(user) });
    })
    .get(agreedEndpoints.registration.blockedDomains, (c) => c.json(world.blockedDomains))
    .post(agreedEndpoints.registration.companies, async (c) => {
      const { query } = await c.req.json();
      const companies = world.people.map(({ record: { company } }) => company!);
      // Matches any part of the name, ignoring case: "ACM" finds "Acme Ltd". A company without a
      // name never matches, while an empty query matches every company that has one.
      const matching = companies.filter(({ companyName }) => companyName?.toLowerCase().includes(query.toLowerCase()));
      return c.json({ companies: matching.map(({ id, companyName, country }) => ({ id, companyName, country })) });
    });
}

/** An operator's reminders: those of their own notes, and those for everyone. */
export const remindersFor = (world: World, readerId: number) =>
  world.reminders.filter(({ notes }) => !notes || notes.settings?.showToAll || notes.authorUserRecordId === readerId);

/** Notes, referrals, and the people of a company. */
export function peopleRoutes(world: World) {
  const findNote = (id: string) => byId(world.notes, id) ?? refuse(404, 'There is no such note.');
  /** Notes about clients need a permission. Only the author can change a note, unless they have allowed it for everyone. */
  const demandNoteAccess = (c: Context<WithCaller>, note: AdminNote, isForAll = false) => {
    if (note.entity === 'user') demandPermission(c, 'writeOnboardingNotes');
    // Permission for everyone counts only while the note is visible to everyone. With
    // `allowEditToAll` set but `showToAll` false, the author is still the only one who can edit.
    // An unset `showToAll` counts as visible.
    const isOpenToAll = isForAll && note.settings?.showToAll !== false;
    if (!isOpenToAll && note.authorUserRecordId !== c.get('caller').record.id)
      refuse(418, 'Only its author may change this note.');
  };
  // A note is readable by all unless `showToAll` is exactly false. It is then left to its author
  // and the tagged users: with author 4 and tags 7 and 9, caller 7 can read it and caller 5 can't.
  const canRead = (c: Context<WithCaller>, { settings, authorUserRecordId, tagUserIds }: AdminNote) =>
    settings?.showToAll !== false || [authorUserRecordId, ...(tagUserIds ?? [])].includes(c.get('caller').record.id);
  // Ids are compared as text because they arrive as strings from the path but may be numbers in a
  // JSON body.
  const demandColleague = (c: Context<WithCaller>, id: string | number) => {
    demandCompany(c, world.people.find(({ record }) => `${record.id}` === `${id}`)?.record.companyId);
    // Reading needs only the company check, and people may change their own entry. Changing
    // someone else's also needs the team permission.
    if (c.req.method !== 'GET' && `${id}` !== `${c.get('caller').record.id}`)
      demandPermission(c, 'writeManageTeamMenu');
  };
  // Kept in this closure and not in `world`, so every call to `peopleRoutes` starts with an empty
  // list.
  const supplementaryUsers: { id: string }[] = [];
  const findSupplementaryUser = (id: string) => byId(supplementaryUsers, id) ?? refuse(404, 'There is no such user.');
  const ownReferrals = (c: Context<WithCaller>) =>
    world.referrals.filter(({ companyId }) => companyId === c.get('caller').record.companyId);
  /** A note keeps its reminder only while its settings ask for one. */
  const updateReminder = (note: AdminNote) => {
    // The index is taken once, before either branch, so at most one of them runs. A note that
    // already has a reminder keeps that same entry, with its seen flags, when it is saved again.
    const index = world.reminders.findIndex((reminder) => reminder.notes?.id === note.id);
    if (index >= 0 && !note.settings?.setReminder) world.reminders.splice(index, 1);
    if (index < 0 && note.settings?.setReminder)
      world.reminders.unshift({ id: 301 + note.id, isSeenByUser: false, notes: note });
  };
  const markSeen = (reminder: object) => Object.assign(reminder, { isSeenByUser: true, isSeenByAdmin: true });

  return new Hono<WithCaller>()
    .post(agreedEndpoints.notifications.alarmsSeen, (c) => c.json({ success: true }))

    .patch(agreedOperatorEndpoints.reminders.allSeen, (c) => {
      remindersFor(world, c.get('caller').record.id).forEach(markSeen);
      return c.json({ success: true });
    })
    .patch(agreedOperatorEndpoints.reminders.seen, (c) => {
      markSeen(byId(world.reminders, c.req.param('id')) ?? refuse(404, 'There is no such reminder.'));
      return c.json({ success: true });
    })
    .get(agreedOperatorEndpoints.reminders.page, (c) => {
      // Pages count from 1 and hold ten reminders, so page 3 covers indexes 20 to 29. A page past
      // the end is empty.
      const from = (Number(c.req.param('page')) - 1) * 10;
      return c.json({ reminders: remindersFor(world, c.get('caller').record.id).slice(from, from + 10) });
    })

    .post(agreedOperatorEndpoints.notes.add, async (c) => {
      // One above the highest id in use: 3 and 7 give 8. The 0 makes the first note in an empty
      // list 1, as `Math.max` without arguments returns -Infinity.
      const id = Math.max(0, ...world.notes.map((note) => note.id)) + 1;
      // `id` and `createdAt` come after the spread, so they replace any values sent in the body.
      const added: AdminNote = { ...(await c.req.json()), id, createdAt: new Date().toISOString() };
      if (added.entity === 'user' && !added.parentNoteId) demandPermission(c, 'writeOnboardingNotes');
      if (added.parentNoteId) {
        // Replies are kept in the order in which they were written.
        world.notes.push(added);
        // A reply notifies every admin except the one named as its author.
        for (const { record } of world.people)
          if (record.accessType === EPlatformAccessType.LUMRA_ADMIN && record.id !== added.authorUserRecordId)
            push(world, record.id, 'notes_reply', added);
      } else world.notes.unshift(added);
      updateReminder(added);
      return c.json({ notes: added }, 201);
    })
    .patch(agreedOperatorEndpoints.notes.update, async (c) => {
      const note = findNote(c.req.param('id'));
      // The check reads the stored settings before the body is merged, so a request can't grant
      // itself the right to edit.
      demandNoteAccess(c, note, note.settings?.allowEditToAll);
      // Changes the stored note in place, which keeps it the same object that its reminder points
      // to.
      const changed = Object.assign(note, await c.req.json());
      updateReminder(changed);
      return c.json({ notes: changed });
    })
    .delete(agreedOperatorEndpoints.notes.delete, (c) => {
      const note = findNote(c.req.param('id'));
      demandNoteAccess(c, note, note.settings?.allowDeleteToAll);
      world.notes.splice(world.notes.indexOf(note), 1);
      return c.json({ message: 'Note deleted' });
    })
    .get(agreedOperatorEndpoints.notes.replies, (c) =>
      c.json({ notesData: world.notes.filter(({ parentNoteId }) => `${parentNoteId}` === c.req.param('id')) }),
    )
    .get(agreedOperatorEndpoints.notes.about, (c) => {
      const { entity, id } = c.req.param();
      // Replies are left out here and are fetched by their parent's id through the replies route.
      const notes = world.notes.filter(
        (note) => note.entity === entity && `${note.entityId}` === id && !note.parentNoteId && canRead(c, note),
      );
      return c.json(paged(c, notes));
    })
    .get(agreedOperatorEndpoints.notes.ofBeneficiaries, (c) =>
      c.json(
        paged(
          c,
          world.notes.filter((note) => note.entity === 'beneficiary' && canRead(c, note)),
        ),
      ),
    )

    .get(agreedEndpoints.referrals.all, (c) => c.json(paged(c, ownReferrals(c))))
    .get(agreedEndpoints.referrals.earnings, (c) => c.json({ earnings: [] }))
    .post(agreedEndpoints.referrals.all, async (c) => {
      const { users } = await c.req.json();
      const isRegistered = (email: string) => !!findByEmail(world.people, email);
      const isInvited = (email: string) => ownReferrals(c).some((referral) => referral.email === email);
      // Collects only the users who can't be invited, since returning an empty array from
      // `flatMap` adds nothing. Being registered is tested first, so that error wins when both
      // apply.
      const refused = users.flatMap((user: { email: string }) => {
        if (isRegistered(user.email)) return { ...user, error: 'User already registered on LumraFX platform' };
        return isInvited(user.email) ? { ...user, error: 'Invitation already sent to the user' } : [];
      });
      // All or nothing: one refused user stops the whole batch before any referral is stored.
      if (refused.length) return c.json({ message: 'Some businesses could not be invited.', users: refused }, 400);
      const referrer = { email: c.get('caller').record.profile!.email! };
      for (const user of users)
        world.referrals.unshift({
          ...user,
          id: 8001 + world.referrals.length,
          companyId: c.get('caller').record.companyId,
          status: 'pending',
          referrer,
          createdAt: new Date().toISOString(),
        });
      return c.json({ success: true }, 201);
    })
    .post(agreedEndpoints.referrals.resend, (c) => c.json({ success: true }))
    .post(agreedEndpoints.referrals.screenCount, async (c) => {
      const { markDoNotShow } = await c.req.json();
      const profile = c.get('caller').record.profile!;
      // Opting out sets the count to 6 whatever it was. Otherwise it goes up by one, and a missing
      // count becomes 1.
      profile.inviteScreenViewCount = markDoNotShow ? 6 : (profile.inviteScreenViewCount ?? 0) + 1;
      return c.json({ inviteScreenViewCount: profile.inviteScreenViewCount });
    })
    .post(agreedEndpoints.feedback.add, async (c) => {
      world.feedback.push(await c.req.json());
      return c.json({ success: true }, 201);
    })
    .get(agreedEndpoints.feedback.list, (c) => c.json(paged(c, world.feedback)))

    .on('GET', [agreedEndpoints.supplementaryUsers.all, agreedEndpoints.supplementaryUsers.ofToken], (c) =>
      c.json({ users: supplementaryUsers }),
    )
    .on('POST', [agreedEndpoints.supplementaryUsers.all, agreedEndpoints.supplementaryUsers.ofToken], (c) => {
      // A new user starts with nothing but an id; the patch route merges in the rest.
      supplementaryUsers.push({ id: newReference('S') });
      return c.json({ user: supplementaryUsers.at(-1) }, 201);
    })
    .patch(agreedEndpoints.supplementaryUsers.one, async (c) =>
      c.json({ user: Object.assign(findSupplementaryUser(c.req.param('id')), await c.req.json()) }),
    )
    .delete(agreedEndpoints.supplementaryUsers.one, (c) => {
      // The lookup refuses an unknown id first. Without that, `indexOf` would give -1 and `splice`
      // would remove the last user.
      supplementaryUsers.splice(supplementaryUsers.indexOf(findSupplementaryUser(c.req.param('id'))), 1);
      return c.json({ success: true });
    })

    .post(agreedEndpoints.officers.all, async (c) => {
      const { userRecordId, onlyShareholders } = await c.req.json();
      const companyId = companyFor(world, c, userRecordId);
      const officers = officersOf(world, companyId!);
      // Without `onlyShareholders` every officer passes the filter.
      return c.json({ items: officers.filter(({ isShareholder }) => isShareholder || !onlyShareholders) });
    })
    .get(agreedEndpoints.officers.one, (c) => {
      // Callers who aren't operators search only their own company's officers, so one from another
      // company gives the same 404 as one that doesn't exist.
      const officers = isOperator(c) ? allOfficers(world) : officersOf(world, c.get('caller').record.companyId!);
      return c.json(byId(officers, c.req.param('id')) ?? refuse(404, 'There is no such officer.'));
    })
    .post(agreedEndpoints.officers.create, async (c) => c.json({ result: await c.req.json() }, 201))
    .patch(agreedEndpoints.officers.update, async (c) => c.json({ result: await c.req.json() }))
    .get(agreedEndpoints.identity.bvn, (c) => c.json({}))
    .get(agreedEndpoints.identity.officerBvn, (c) => c.json({}))
    .get(agreedEndpoints.identity.cac, (c) => c.json({}))

    .get(profileChanges.ofUser, (c) => {
      demandColleague(c, c.req.param('userRecordId'));
      return c.json({
        changes: world.profileChanges
          .filter((request) => `${request.userRecordId}` === c.req.param('userRecordId'))
          .flatMap(({ action }) => action)
          .filter(({ type }) => !c.req.query('type') || type === c.req.query('type')),
      });
    })
    .post(profileChanges.all, async (c) => {
      const { userRecordId, action }: ProfileChangeRequest = await c.req.json();
      demandColleague(c, userRecordId);
      const status = EProfileActionStatus.PENDING;
      // `status` follows the spread, so each change starts as pending whatever was sent. It is
      // stored on each change as well as on the request, because changes can be withdrawn singly.
      const request = { userRecordId, status, action: action.map((change) => ({ ...change, status })) };
      world.profileChanges.push({ ...request, id: 8800 + world.profileChanges.length });
      return c.json({ success: true }, 201);
    })
    .delete(profileChanges.ofUser, async (c) => {
      demandColleague(c, c.req.param('userRecordId'));
      const { field, type, uboId } = (await c.req.json()).action;
      // A change is identified by field, type and `uboId` together. The `uboId` values are
      // compared as text, so 12 equals "12", and two that are both undefined also match.
      const matches = (change: FieldChange) =>
        change.field === field &&
        change.type === type &&
        `${change.uboId}` === `${uboId}` &&
        change.status === EProfileActionStatus.PENDING;
      const requests = world.profileChanges.filter(
        (request) => `${request.userRecordId}` === c.req.param('userRecordId'),
      );
      // Tested before anything is removed, so withdrawing a change that is settled or already gone
      // gives a 409.
      if (!requests.some(({ action }) => action.some(matches))) refuse(409, 'This change is no longer pending.');
      // Removes the change from all of the user's requests. A request left with no changes stays
      // in the list, so the length used for new ids doesn't shrink.
      for (const request of requests) request.action = request.action.filter((change) => !matches(change));
      return c.json({ success: true });
    })
    .get(agreedEndpoints.registration.industries, (c) => c.json({ industries }));
}

/**
 * Flattened into one entry per industry, such as name "Crops" with category "Agriculture", 13 in
 * all. The route above can use this constant although it is declared later, because its handler
 * reads it only when a request arrives.
 */
export const industries = Object.entries({
  Agriculture: ['Crops', 'Livestock'],
  Construction: ['Building materials', 'Civil engineering'],
  Furniture: ['Showrooms', 'Workshops'],
  Technology: ['Hosting', 'Software'],
  Transport: ['Road freight', 'Sea freight'],
  Wholesale: ['Food and drink', 'Machinery', 'Textiles'],
}).flatMap(([category, names]) => names.map((name) => ({ name, category })));
