import { OnceAction, OnceOnly } from './once.only';

/** For tests of what is sent: sends an action right after its check, and doesn't look for its result. */
export const onceOnlyStub = {
  provide: OnceOnly,
  useValue: {
    run: <T, S>({ check, send }: OnceAction<T, S>) => (check ? check().then(send) : send(undefined as NoInfer<S>)),
  } satisfies Pick<OnceOnly, 'run'>,
};
