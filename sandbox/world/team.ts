type Shown = [name: string, entityType: string, ...levels: string[]];

const menu = (name: string): Shown => [name, 'menu', 'read', 'write'];
const part = (name: string): Shown => [name, 'submenu', 'read', 'write'];
const allowance = (name: string): Shown => [name, 'button', 'write'];
const payment = (name: string): Shown => [name, 'button', 'write', 'approve'];

/** What a company can let its team do: each screen, then what stands on it. */
const screens: Shown[][] = [
  [menu('EWallets'), part('Wallets'), allowance('Add Wallets'), allowance('Add Funds')],
  [
    menu('Send Money'),
    part('At Lumra Rate'),
    part('At Desired Rate'),
    payment('Make Payment To Account'),
    payment('Make Payment To Another Business'),
  ],
  [menu('Cards')],
  [menu('Collect Payment')],
  [
    menu('Beneficiaries'),
    part('Recipients'),
    allowance('Add Account'),
    allowance('Update Account'),
    allowance('Delete Account'),
  ],
  [['Transaction History', 'menu', 'read']],
  [menu('Manage Team')],
];

/** All levels of one permission share its id. */
export const teamPermissions = screens.flatMap((shown, screen) =>
  shown.flatMap(([name, entityType, ...levels], index) => {
    const id = 100 + screen * 10 + index;
    const permission = { id, name, entityType, screen: shown[0][0], parentId: index ? 100 + screen * 10 : null };
    return levels.map((accessLevel) => ({ accessLevel, permission }));
  }),
);

type Link = (typeof teamPermissions)[number];
const holding = (isHeld: (link: Link) => boolean) => teamPermissions.filter(isHeld);
const isButton = ({ permission }: Link) => permission.entityType === 'button';
/** Who only prepares payments or approves them chooses no colleagues. */
const changesTeam = ({ permission, accessLevel }: Link) => permission.name === 'Manage Team' && accessLevel === 'write';

export const clientRoles = [
  { id: 11, name: 'CLIENT_SUPER_ADMIN', permissions: teamPermissions },
  { id: 13, name: 'CLIENT_SUB_ADMIN', permissions: teamPermissions },
  { id: 14, name: 'CLIENT_APPROVER', permissions: holding((link) => link.accessLevel !== 'write') },
  {
    id: 15,
    name: 'CLIENT_CREATOR',
    permissions: holding((link) => link.accessLevel !== 'approve' && !changesTeam(link)),
  },
  { id: 12, name: 'CLIENT_READER', permissions: holding((link) => link.accessLevel === 'read' && !isButton(link)) },
  { id: 16, name: 'Payroll', permissions: holding(({ permission }) => permission.screen === 'Send Money') },
];

const operatorScreens = ['Clients', 'Orders', 'Treasury', 'Partners', 'Cases'].flatMap((name, index) =>
  ['read', 'write'].map((accessLevel) => ({
    accessLevel,
    permission: { id: 300 + index, name, entityType: 'menu', screen: name, parentId: null },
  })),
);

export const operatorRoles = [
  { id: 1, name: 'Super Admin', permissions: operatorScreens },
  {
    id: 2,
    name: 'Compliance',
    permissions: operatorScreens.filter(({ permission }) => permission.name !== 'Treasury'),
  },
  { id: 3, name: 'Treasury', permissions: operatorScreens.filter(({ permission }) => permission.name === 'Treasury') },
  { id: 4, name: 'Account Manager', permissions: operatorScreens.filter(({ accessLevel }) => accessLevel === 'read') },
];
