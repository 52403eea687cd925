import { OnceAction, OnceOnly } from './once.only';

/** For tests of what is sent: what runs once is sent at once after its check, and not looked for. */
export const onceOnlyStub = {
  provide: OnceOnly,
  useValue: {
    run: <T, S>({ check, send }: OnceAction<T, S>) => (check ? check().then(send) : send(undefined as NoInfer<S>)),
  } satisfies Pick<OnceOnly, 'run'>,
};
