/*
 * Carries out changes to cards and holds the rules about who may see or change them. An action
 * goes through `run` or `change`, which share one `busy` state and are given a recheck of the card
 * to make before sending. Once a result is there, the card lists are updated and a notice appears,
 * even if the page has been left. Only the returned value depends on whether the page still
 * exists. `cardActions` and `revealRule` inject what they need, so they must be called in an
 * injection context, while the functions they return can be called later.
 */
import { DestroyRef, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { mergeChanges } from '@app/core/helpers/changes';
import { Utils } from '@app/core/helpers/utils';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fetchAllRows } from '@app/core/requests/responses';
import { ConflictError } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { cardLists } from '@app/domain/company-cards/card.lists';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardLimit, CardUse, CorporateCard } from '@app/domain/company-cards/corporate.card';
import {
  ECartaActivateFlag,
  ECartaCardOperationFlag as Flag,
  ECartaCardStatus as Status,
} from '@app/domain/company-cards/lumra.cards';
import type { BrioOption } from '@brio/select.component';
import { cardChanges } from './card.changes';
import { isBlockedByLumra } from './card.status';

export type CardAction = 'block' | 'unblock' | 'delete' | 'renew' | 'replace';

interface CardActionOptions {
  /** Whether an operator acts for the client. */
  isAdmin?: boolean;
  /**
   * Needed for a replacement and ignored by the other actions.
   */
  reason?: Flag | null;
  code?: string;
  /** Whether to skip the notice if the user is still on the page, which shows the change. */
  isQuiet?: boolean;
}

export const reasonsOfReplacement: readonly BrioOption<Flag>[] = [
  { name: 'Damaged', value: Flag.DAMAGE },
  { name: 'Lost', value: Flag.LOST },
  { name: 'Stolen', value: Flag.STOLEN },
  { name: 'Fraudulent', value: Flag.FRAUDULENT },
  { name: 'Change Type', value: Flag.CHANGE_TYPE },
];

/**
 * Typed as plain strings so that `includes` accepts any status. A deleted card counts as blocked
 * too, since deleting sets `BLOCKED`.
 */
const blocked: readonly string[] = [Status.TEMPORARILY_BLOCKED, Status.SUSPENDED, Status.BLOCKED];
export const isBlocked = (status: string) => blocked.includes(status);

/** Returns the rule for who can see a card's numbers and codes: its user, and members of the company who can change cards. */
export function revealRule(): (card: CorporateCard) => boolean {
  const canChange = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);
  const isOperator = inject(AuthenticatorService).isAdmin();
  // A signal read at each call of the rule, so a profile that arrives later still counts. The two
  // values above are fixed when the rule is created.
  const user = inject(Store).selectSignal(getUserProfileData);
  // An operator is refused whatever the permissions. The test for a reference keeps a card without
  // a user from matching a profile without a reference, as two undefined values are equal.
  return ({ associatedUserReference: reference }) =>
    !isOperator && (canChange || (!!reference && reference === user()?.profile?.reference));
}

/**
 * Covers the actions that only set a status. Renewing and replacing have requests of their own.
 */
const statusAfter = {
  // The status records who blocked the card: an operator's block gives `TEMPORARILY_BLOCKED`, a
  // client's gives `SUSPENDED`.
  block: (isAdmin?: boolean) => (isAdmin ? Status.TEMPORARILY_BLOCKED : Status.SUSPENDED),
  unblock: () => Status.ACTIVATE,
  delete: () => Status.BLOCKED,
};

const successMessages: Record<CardAction, string> = {
  block: 'Your card is blocked',
  unblock: 'Your card is unblocked',
  delete: 'Your card is deleted',
  renew: 'Your card is renew request is sent',
  replace: 'Your request for replace card has been raised',
};

/** Fields that a new card doesn't take over from the one it replaces. */
const uncopiedFields = ['id', 'reference', 'status', 'isDeleted', 'lastFourDigits'];

/**
 * Actions on a card, whose changes also appear in the card lists. Callers report failures, except for conflicts in `perform`. If
 * the page has gone by the end, the result is `false` or `undefined`.
 */
export function cardActions() {
  const service = inject(LumraCardsService);
  const toaster = inject(ToasterService);
  const lists = cardLists();
  const destroyRef = inject(DestroyRef);
  const { busy, run, read, recheck, change } = cardChanges();

  // Sets the status and returns the card. The fallback reads the card again and compares only the
  // status, so it accepts the wanted state no matter whose request brought it about.
  const setStatus = (card: CorporateCard, status: Status, code?: string) =>
    run<CorporateCard | undefined, Seen<string>>({
      record: ['card', card.reference],
      check: () => recheck(card),
      send: async (reference) => (await firstValueFrom(service.updateCardStatus(reference, status, code))).card,
      resultIfDoneByAnyone: async () => {
        const current = await read(card);
        return current.status === status ? current : undefined;
      },
    });

  /** A renewed card can only be recognised by its new expiry date. */
  const renew = (card: CorporateCard, code?: string) =>
    run<{ renewed?: CorporateCard }, Seen<string>>({
      actionKey: ['renew a card', card.reference],
      // The card is nested under `renewed` because the entries in `existing` use the expiry date
      // as their `id`, which would clash with the card's own.
      check: () => recheck(card),
      send: async (reference) => ({ renewed: (await firstValueFrom(service.renewCard(reference, code))).card }),
      existing: async () => {
        const { expiryDate } = await firstValueFrom(service.getExpiry(card.reference));
        return [{ id: expiryDate, renewed: await read(card) }];
      },
      sent: {},
    });

  // The reason is only asserted, not checked, so callers must make sure that one has been chosen.
  const replace = (card: CorporateCard, reason?: Flag | null, code?: string) =>
    run<CorporateCard | undefined, Seen<string>>({
      actionKey: ['replace a card', card.reference],
      check: () => recheck(card),
      send: async (reference) =>
        (await firstValueFrom(service.replaceCard(reference, reason!, ECartaActivateFlag.ACTIVE, code))).card,
      // A replacement is a separate card with its own reference, so reading the old one again
      // wouldn't reveal it. All pages of the user's cards in this company are fetched instead.
      existing: () => {
        const { companyId, associatedUserReference: userReference } = card;
        return fetchAllRows((page) => service.getAllCards({ ...page, companyId, userReference }));
      },
      sent: { cardType: card.cardType, currencyId: card.currencyId },
    });

  // Updates the lists and shows the notice before looking at the page, since the change has been
  // made either way.
  const showUpdate = (card: CorporateCard, message: string): CorporateCard | undefined => {
    lists.update(card);
    toaster.success(message);
    return destroyRef.destroyed ? undefined : card;
  };

  const perform = async (
    action: CardAction,
    card: CorporateCard,
    { isAdmin, reason, code, isQuiet }: CardActionOptions,
  ): Promise<boolean> => {
    // Stops before any request. A missing `isAdmin` counts as a client.
    if (action === 'unblock' && isBlockedByLumra(card.status, !!isAdmin)) {
      toaster.warning('Card is blocked by Lumra.');
      return false;
    }
    if (action === 'replace') {
      const replacement = await replace(card, reason, code);
      if (!replacement) return false;
      // The old card is marked here, as the response describes only its replacement.
      lists.update({ ...card, status: Status.BLOCKED, isDeleted: true });
      // Fields missing from the response are taken from the old card. The identifying ones are
      // removed first, so that the new card can't appear with, say, the old last four digits. The
      // response is spread last and wins.
      lists.add({ ...Utils.omit(uncopiedFields, card), ...replacement });
    } else if (action === 'renew') {
      const { renewed } = await renew(card, code);
      if (!renewed) return false;
      lists.update(renewed);
    } else {
      // Only 'block', 'unblock' and 'delete' get here, which are the keys of `statusAfter`.
      const status = statusAfter[action](isAdmin);
      const changed = await setStatus(card, status, code);
      if (!changed) return false;
      // The requested status is written over the one in the response, so the lists show the
      // outcome of the action in any case.
      lists.update({ ...changed, status });
    }
    // A quiet action still gives notice if the page has gone, as nothing else would then tell the
    // user.
    if (!isQuiet || destroyRef.destroyed) toaster.success(successMessages[action]);
    return !destroyRef.destroyed;
  };

  return {
    busy,

    /**
     * Returns whether the action is over: either it was carried out, or the card had changed in the meantime, as the list now
     * shows.
     */
    async perform(...args: Parameters<typeof perform>): Promise<boolean> {
      try {
        // The `await` matters: without it, a rejected promise would leave the `try` block before
        // the `catch` could see it.
        return await perform(...args);
      } catch (failure) {
        // Only conflicts end here, with a warning in place of the success notice. Other failures
        // go on to the caller.
        if (!(failure instanceof ConflictError)) throw failure;
        toaster.warning(failure.message);
        return !destroyRef.destroyed;
      }
    },

    /** Returns whether the attempts were reset. */
    async resetPINAttempts({ reference }: CorporateCard): Promise<boolean> {
      const { success } = await firstValueFrom(service.resetPINAttempts(reference));
      if (success) toaster.success('Card PIN attempts is reset');
      return success && !destroyRef.destroyed;
    },

    /** Returns the card with its new limits. `show` receives the limits that are sent. */
    async setLimits(
      currentCard: () => CorporateCard,
      typed: CardLimit,
      show: (limit: CardLimit) => void,
    ): Promise<CorporateCard | undefined> {
      // A channel's limits are saved together, so the typed ones are merged into the current ones.
      const limitOf = ({ limits }: CorporateCard) => limits?.find(({ type }) => type === typed.type);
      // The arguments are the channel's limits as just read, as the page knew them and as typed,
      // which lets the merge tell the user's changes from those made elsewhere. If a channel has
      // no limits yet, the typed ones stand in. `currentCard` is a function so that the card is
      // looked up afresh after each wait.
      const limit = mergeChanges(limitOf(await read(currentCard())) ?? typed, limitOf(currentCard()) ?? typed, typed);
      // Comes before the request, so the page shows the merged limits while they're being saved.
      show(limit);
      const saved = await change(
        currentCard(),
        async () =>
          (await firstValueFrom(service.updateCardLimits(currentCard().reference, limit))).cardLimit
            ? currentCard()
            : undefined,
        ({ limits }) => limits?.some((savedLimit) => isSameLimit(savedLimit, limit)) ?? false,
      );
      if (!saved) return undefined;
      // Swaps only the entry of the same type and leaves the other channels as they were.
      const limits = currentCard().limits?.map((previous) => (previous.type === limit.type ? limit : previous));
      return showUpdate(
        { ...lists.withCurrentStatus(currentCard()), limits },
        'Your card spending settings has been updated',
      );
    },

    /** Returns the card with its new setting. */
    async changeSetting(
      currentCard: () => CorporateCard,
      use: CardUse,
      isAllowed: boolean,
    ): Promise<CorporateCard | undefined> {
      // Sends just the one setting. In the check afterwards a missing setting counts as off, so
      // switching off something that isn't listed is taken as done.
      const saved = await change(
        currentCard(),
        async () =>
          (await firstValueFrom(service.updateCardSettings(currentCard().reference, { [use]: isAllowed })))
            ? currentCard()
            : undefined,
        ({ settings }) => !!settings?.[use] === isAllowed,
      );
      if (!saved) return undefined;
      // Spreads the current settings first, so the others survive and only this one is
      // overwritten.
      return showUpdate(
        { ...lists.withCurrentStatus(currentCard()), settings: { ...currentCard().settings, [use]: isAllowed } },
        'Card settings updated',
      );
    },
  };
}

function isSameLimit(first: CardLimit, second: CardLimit): boolean {
  // Converts to numbers first, so '100.00' equals 100. Comparing joined text also makes two
  // undefined limits equal, as both become 'NaN', whereas `NaN` never equals itself.
  const valuesOf = ({ type, dailyLimit, weeklyLimit, monthlyLimit }: CardLimit) =>
    [type, Number(dailyLimit), Number(weeklyLimit), Number(monthlyLimit)].join();
  return valuesOf(first) === valuesOf(second);
}
