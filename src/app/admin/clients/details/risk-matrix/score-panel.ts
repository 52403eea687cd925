/*
 * Loads a client's scores, keeps an edited copy beside them and saves the difference. The stored
 * string is parsed into the saved scores, from which the original and then the edited scores are
 * derived, so setting the saved scores is enough to refresh everything. Subclasses say how to read
 * and send the string, where a client's record holds it and which scores to refuse. Saving reads
 * the scores again first, so that changes made elsewhere in the meantime aren't overwritten.
 */
import { Directive, OnInit, booleanAttribute, inject, input, linkedSignal, signal } from '@angular/core';

import { mergeChanges } from '@app/core/helpers/changes';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { clientUpdater } from '../client.updater';
import { type RecordField, type RecordHolder, copyFields } from '../record.fields';
import { type Scores, readScores } from './risk.scores';

/** Base class of the two score panels. Scores are loaded, edited and saved separately from the client's record. */
@Directive()
export abstract class ScorePanel implements OnInit, RecordHolder<Scores> {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  protected readonly admin = inject(AdminService);
  protected readonly toaster = inject(ToasterService);
  protected readonly loader = inject(LoaderService);
  protected readonly inTurn = inTurn();
  private readonly updateClient = clientUpdater();

  /** `null` until loaded, and for clients that were never assessed. */
  protected readonly savedScores = signal<Scores | null>(null);
  /**
   * Needed besides `savedScores`, whose `null` can also mean that a loaded client has no scores.
   */
  protected readonly isLoaded = signal(false);
  protected readonly failure = signal('');

  readonly original = linkedSignal(() => this.savedScores() ?? {});
  /** Takes over recalculated scores, but keeps those that were edited. */
  readonly modified = linkedSignal<Scores, Scores | null | undefined>({
    source: this.original,
    // On the first run there is nothing to keep. Later, `previous.source` is the original that the
    // edits were based on: if `amlRisk` was edited from 1 to 2 and a recalculation adds
    // `amlChecksRisk`, the new score is taken over and `amlRisk` stays 2.
    computation: (current, previous) => (previous ? mergeChanges(current, previous.source, previous.value!) : current),
  });

  ngOnInit(): void {
    void this.load();
  }

  reset(fields?: readonly RecordField<Scores>[]): void {
    this.modified.update((scores) => copyFields(scores!, this.original(), fields ?? []));
  }

  protected async load(): Promise<void> {
    // Clears the earlier failure first, because the template shows a failure before anything else
    // and "Try again" runs this method.
    this.failure.set('');
    try {
      this.savedScores.set(readScores(await this.read()));
      this.isLoaded.set(true);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  /**
   * Resolves to whether the scores were saved, and reports problems itself instead of rejecting.
   * After a refusal or a failure the edits are still in `modified`.
   */
  async update(): Promise<boolean> {
    const problem = this.problemOf(this.modified()!);
    if (problem) {
      this.toaster.warning(problem);
      return false;
    }
    try {
      await this.inTurn(['client', this.user().id], async () => {
        // All scores are saved as one string, and a colleague may have changed another one.
        const current = readScores(await this.read()) ?? {};
        // Only the differences between `original` and `modified` are laid over the fresh scores.
        // Sending `modified` as it is would put back old values of scores that nobody edited here.
        const user = await this.send(JSON.stringify(mergeChanges(current, this.original(), this.modified()!)));
        if (user) this.applySaved(user);
        else await this.load();
      });
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    }
  }

  /**
   * Also called by subclasses after a recalculation. Setting `savedScores` renews `original`, and
   * that in turn merges `modified`.
   */
  protected applySaved(user: UserRecord): void {
    this.updateClient(this.user(), user);
    this.savedScores.set(readScores(this.storedScores(user)));
  }

  protected abstract read(): Promise<string | null>;
  /** Returns the saved client if the response contains it. */
  protected abstract send(scores: string): Promise<UserRecord | undefined>;
  protected abstract storedScores(user: UserRecord): string | undefined;
  protected abstract problemOf(scores: Scores): string | undefined;
}
