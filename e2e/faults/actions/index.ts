import type { Action } from '../action';
import { classicMoney } from './classic.money';
import { conversions } from './conversions';
import { funding } from './funding';
import { operators } from './operators';
import { payments } from './payments';
import { recipients } from './recipients';
import { registration } from './registration';
import { signIn } from './sign-in';
import { team } from './team';
import { wallets } from './wallets';

export const actions: Action[] = [
  ...conversions,
  ...payments,
  ...funding,
  ...classicMoney,
  ...wallets,
  ...recipients,
  ...signIn,
  ...registration,
  ...team,
  ...operators,
];
