/**
 * Defines what client teams and operators may do, and the roles built from it. Short sketches of a
 * name, an entity type and its access levels are expanded once, when the module loads, into grants
 * with numbered permissions that point to their parents. The roles then select grants by level,
 * name or screen. Those lists share their grant objects, so `createRoles` hands out a deep copy
 * for the world to change.
 */
type PermissionSketch = [name: string, entityType: string, ...levels: string[]];

const menu = (name: string): PermissionSketch => [name, 'menu', 'read', 'write'];
const submenu = (name: string): PermissionSketch => [name, 'submenu', 'read', 'write'];
const button = (name: string): PermissionSketch => [name, 'button', 'write'];
/**
 * Of the helpers, just this one adds 'approve', the level that separates approvers from creators
 * in `clientRoles`.
 */
const approvablePayment = (name: string): PermissionSketch => [name, 'button', 'write', 'approve'];

/** What a company can allow its team to do: each screen, then its parts. */
const screens: PermissionSketch[][] = [
  [menu('EWallets'), submenu('Wallets'), button('Add Wallets'), button('Add Funds')],
  [
    menu('Send Money'),
    submenu('At Lumra Rate'),
    submenu('At Desired Rate'),
    approvablePayment('Make Payment To Account'),
    approvablePayment('Make Payment To Another Business'),
  ],
  [menu('Cards')],
  [menu('Collect Payment')],
  [
    menu('Beneficiaries'),
    submenu('Recipients'),
    button('Add Account'),
    button('Update Account'),
    button('Delete Account'),
  ],
  [['Transaction History', 'menu', 'read']],
  [menu('Manage Team')],
];

/** All levels of a permission share its id. */
export const teamPermissions = screens.flatMap((permissions, screenIndex) =>
  permissions.flatMap(([name, entityType, ...levels], index) => {
    // Every screen has a block of ten ids, starting with the screen itself. 'Send Money' is the
    // second screen and gets 110, and its third permission, 'At Desired Rate', gets 112 with 110
    // as its parent. An eleventh permission would run into the next screen's block.
    const id = 100 + screenIndex * 10 + index;
    const permission = {
      id,
      name,
      entityType,
      screen: permissions[0][0],
      parentId: index ? 100 + screenIndex * 10 : null,
    };
    // Makes one grant for each level, so 'Make Payment To Account' appears twice, once to write
    // and once to approve.
    return levels.map((accessLevel) => ({ accessLevel, permission }));
  }),
);

type Grant = (typeof teamPermissions)[number];
const grantsWhere = (matches: (grant: Grant) => boolean) => teamPermissions.filter(matches);
const isButton = ({ permission }: Grant) => permission.entityType === 'button';
/** Members who prepare payments may not manage the team. */
const changesTeam = ({ permission, accessLevel }: Grant) =>
  permission.name === 'Manage Team' && accessLevel === 'write';

/**
 * Creators and approvers share the work on a payment: for 'Make Payment To Account' the creator
 * gets 'write' and the approver 'approve', and neither gets both. Both admin roles hold every
 * grant.
 */
export const clientRoles = [
  { id: 11, name: 'CLIENT_SUPER_ADMIN', permissions: teamPermissions },
  { id: 13, name: 'CLIENT_SUB_ADMIN', permissions: teamPermissions },
  { id: 14, name: 'CLIENT_APPROVER', permissions: grantsWhere((grant) => grant.accessLevel !== 'write') },
  {
    id: 15,
    name: 'CLIENT_CREATOR',
    permissions: grantsWhere((grant) => grant.accessLevel !== 'approve' && !changesTeam(grant)),
  },
  {
    id: 12,
    name: 'CLIENT_READER',
    permissions: grantsWhere((grant) => grant.accessLevel === 'read' && !isButton(grant)),
  },
  { id: 16, name: 'Payroll', permissions: grantsWhere(({ permission }) => permission.screen === 'Send Money') },
];

/** What operators can be allowed to do: each menu, then its pages, then their tabs. */
const operatorMenus: Record<string, Record<string, string[]>> = {
  Clients: {
    Onboarding: ['Onboarding Notes', 'Onboarding Messages', 'Onboarding Case Management'],
    'Company Details': [],
    'Admin Actions': [],
    'Website Notifications': [],
    'User Details': [],
  },
  Orders: {
    'Exchange Now': [],
    'Exchange Later': [],
    'Manual Payments': [],
    'Auto Payments': [],
    'Wallet Transactions': [
      'Wallet Add Funds',
      'Wallet To Wallet',
      'Wallet Exchange',
      'Wallet Payments',
      'Wallet Freeze',
    ],
    'Transaction Monitoring': ['Mark As Fraud'],
    'Beneficiary Review': [],
  },
  Treasury: {
    'OTC Deals': [],
    Ledgers: [],
    'Lumra Accounts': [],
    'Exchange Rates': [],
    'Spread Rates': [],
    'Liquidity Management': [],
    'Processor Management': [],
  },
  Partners: {
    Clearbank: [],
    'Banking Circle': [],
    'Currency Cloud': [],
    Flutterwave: [],
    'Manual Webhooks': [],
    Reconciliation: [],
  },
  Cases: { 'Case Management': [] },
  Analytics: { Reports: [], 'Investor Dashboard': [], 'Platform Stats': [], 'Login Stats': [] },
  Manage: { Configuration: [], Questionnaire: [], Pricing: [], Templates: [], 'Audit Log': [] },
};

export const operatorPermissions = Object.entries(operatorMenus).flatMap(([screen, pages], index) => {
  // Every menu has a block of a hundred ids and every page in it a block of ten. 'Orders' is the
  // second menu with 1100, its fifth page 'Wallet Transactions' gets 1150, and that page's third
  // tab 'Wallet Exchange' gets 1153. Adding an entry in the middle moves the ids after it.
  const id = 1000 + index * 100;
  const entry = (permissionId: number, name: string, entityType: string, parentId: number | null) => ({
    id: permissionId,
    name,
    entityType,
    screen,
    parentId,
  });
  return [
    entry(id, screen, 'menu', null),
    ...Object.entries(pages).flatMap(([name, tabs], pageIndex) => {
      // Page numbers start at 1, because the block's first id belongs to the menu. There is room
      // for nine pages in a menu and nine tabs on a page.
      const pageId = id + 10 * (pageIndex + 1);
      return [
        entry(pageId, name, 'submenu', id),
        ...tabs.map((tab, tabIndex) => entry(pageId + tabIndex + 1, tab, 'tab', pageId)),
      ];
    }),
  ];
});

/** The grant that includes all others. */
export const fullAccess = {
  accessLevel: 'write',
  permission: { id: 999, name: 'All', entityType: 'button', screen: 'All', parentId: null as number | null },
};

/**
 * Names must match exactly, and an unknown one is dropped without an error. A menu doesn't bring
 * its pages along, so a role lists both.
 */
const createGrants = (accessLevel: string, ...names: string[]) =>
  operatorPermissions.filter(({ name }) => names.includes(name)).map((permission) => ({ accessLevel, permission }));

export const operatorRoles = [
  { id: 1, name: 'Super Admin', permissions: [fullAccess] },
  {
    id: 2,
    name: 'Compliance',
    permissions: createGrants(
      'write',
      ...['Clients', 'Company Details', 'Onboarding', 'Onboarding Notes', 'Onboarding Messages', 'Admin Actions'],
      ...['Orders', 'Beneficiary Review', 'Manage', 'Audit Log', 'Cases', 'Case Management'],
    ),
  },
  {
    id: 3,
    name: 'Treasury',
    permissions: createGrants('write', 'Treasury', 'OTC Deals', 'Ledgers', 'Exchange Rates', 'Spread Rates'),
  },
  {
    id: 4,
    name: 'Account Manager',
    permissions: createGrants('read', 'Clients', 'Admin Actions', 'Cases', 'Case Management'),
  },
  {
    id: 5,
    name: 'Operations',
    permissions: createGrants(
      'write',
      ...['Clients', 'Onboarding', 'Onboarding Notes', 'Orders', 'Exchange Now', 'Wallet Transactions'],
      ...['Wallet Payments', 'Cases', 'Case Management'],
    ),
  },
];

/** A role as the back end stores it. */
export interface StoredRole {
  /**
   * Operators' and clients' roles end up in one list, so their ids must not overlap: 1 to 5 and 11
   * to 16.
   */
  id: number;
  name: string;
  /**
   * Set by `createRoles` for clients' roles and absent from operators' roles.
   */
  isClient?: boolean;
  parentRoleId?: number | null;
  overrideTimeout?: number | null;
  overrideMFATimeout?: number | null;
  permissions: {
    accessLevel: string;
    permission: Omit<Grant['permission'], 'parentId'> & { parentId: number | null };
  }[];
}

/**
 * Each call returns new objects, so changing a role leaves the constants above as they are. Within
 * one result `structuredClone` keeps shared references, so roles 11 and 13 still hold the same
 * list: replace it to change just one of them.
 */
export const createRoles = (): StoredRole[] =>
  structuredClone([...operatorRoles, ...clientRoles.map((role) => ({ ...role, isClient: true }))]);
