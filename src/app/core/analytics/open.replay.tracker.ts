import { environment } from '@env';
import { addScript } from './add.script';

type Command = 'start' | 'stop' | 'setUserID' | 'setUserAnonymousID' | 'setMetadata' | 'event' | 'issue';

declare global {
  interface Window {
    OpenReplay?: unknown[] & Partial<Record<Command, (...values: unknown[]) => void>> & { isActive?: () => boolean };
  }
}

const commands: Command[] = ['start', 'stop', 'setUserID', 'setUserAnonymousID', 'setMetadata', 'event', 'issue'];

/** Session replay of clients, only in the production build. Hides everything they type and all digits on screen. */
export class OpenReplayTracker {
  private static stopped = false;

  static track(email?: string): void {
    const { slug, keys } = environment;
    if (slug !== 'production' || !keys.openReplay) return;
    try {
      if (!window.OpenReplay) return this.setup(email);
      if (this.stopped) window.OpenReplay.start?.({ userID: email });
      else if (email) window.OpenReplay.setUserID?.(email);
      this.stopped = false;
    } catch (failure) {
      console.error(failure);
    }
  }

  /** Ends the replay, so that the next person at this browser isn't recorded as the previous one. */
  static stop(): void {
    if (!window.OpenReplay) return;
    window.OpenReplay.stop?.();
    this.stopped = true;
  }

  /** Queues commands until the tracker's script has loaded and takes over. */
  static setup(email?: string): void {
    const { openReplay: projectKey, openReplayIngest: ingestPoint, openReplayScript } = environment.keys;
    const start = { userID: email };
    const options = {
      projectKey,
      ingestPoint,
      defaultInputMode: 1,
      obscureTextNumbers: true,
      obscureTextEmails: false,
    };
    const queue: NonNullable<Window['OpenReplay']> = [start, options, ['start', start]];
    for (const name of commands) queue[name] = (...values) => queue.push([name, ...values]);
    queue.isActive = () => false;
    window.OpenReplay = queue;

    addScript(openReplayScript);
  }
}
