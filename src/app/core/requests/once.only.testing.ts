import { OnceAction, OnceOnly } from './once.only';

/** For tests of what is sent: what runs once is sent at once, and not looked for. */
export const sentAtOnce = {
  provide: OnceOnly,
  useValue: { run: <T>({ send }: OnceAction<T>) => send() } satisfies Pick<OnceOnly, 'run'>,
};
