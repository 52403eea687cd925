/*
 * Lists what a client does on the API page: creating, switching off and deleting keys, allowing an
 * address and changing a webhook. The entries that act on an existing key first reset the world to
 * the single key 7301, which the menu helper and the request patterns also name. The others use
 * the sandbox's own data for user 101 and company 501.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import type { Action } from '../action';
import { ADDS_NEW_RECORD, mara, finalChange, inputValue } from './steps';

/**
 * Without a name, it stays on the tab that the page opens with.
 */
async function openTab(page: Page, name?: string): Promise<void> {
  await page.goto('/profile/api');
  if (name) await page.getByRole('tab', { name, exact: true }).click();
}

/**
 * Needs key 7301 in the list, which resetKeys provides, so entries that use this menu also reset
 * the keys.
 */
async function chooseFromKeyMenu(page: Page, entry: string): Promise<void> {
  await openTab(page);
  await page.getByRole('button', { name: 'More for key 7301' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

/** Every try starts with the same single key. */
const resetKeys = ({ apiClients }: World) =>
  void apiClients.splice(0, Infinity, { id: 7301, userRecordId: 101, apiKey: 'lmr_kept', status: 'active' });

export const developerApi: Action[] = [
  {
    name: 'Create an API key',
    as: mara,
    goToLastStep: (page) => openTab(page),
    button: (page) => page.getByRole('button', { name: 'Create API key' }),
    code: 'after',
    request: ['POST', /profile\/api\/keys$/],
    count: ({ apiClients }) => apiClients.length,
    message: /Api key generated|Key \d+ was created, but/,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Switch off an API key',
    as: mara,
    changeWorld: resetKeys,
    goToLastStep: (page) => chooseFromKeyMenu(page, 'Switch off'),
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Switch off' }),
    code: 'after',
    request: ['PATCH', /profile\/api\/keys\/7301\/status/],
    count: ({ apiClients }) => apiClients.filter(({ status }) => status === 'inactive').length,
    message: /Api key status changed/,
    similarRecord: 'same',
    // Does the same as the action itself, so the check holds whether or not the click gets
    // through, unless something switches the key on again.
    concurrentChange: ({ apiClients }) => {
      apiClients[0].status = 'inactive';
      return () => apiClients[0].status === 'inactive';
    },
  },
  {
    name: 'Delete an API key',
    as: mara,
    changeWorld: resetKeys,
    goToLastStep: (page) => chooseFromKeyMenu(page, 'Delete key'),
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete key' }),
    code: 'after',
    request: ['DELETE', /profile\/api\/keys\/7301/],
    // Negated so that a deletion raises the number: one key gives -1, none gives 0.
    count: ({ apiClients }) => -apiClients.length,
    message: /Api key deleted/,
    concurrentChange: finalChange(({ apiClients }) => apiClients[0], { status: 'inactive' }),
  },
  {
    name: 'Allow API calls from an IP address',
    as: mara,
    goToLastStep: async (page) => {
      await openTab(page, 'Certification');
      await page.getByText('IPs Whitelisting').click();
      await page.getByRole('button', { name: 'Add address' }).click();
      await page.getByLabel('IP address').fill('198.51.100.4');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add address' }),
    code: 'after',
    request: ['PUT', /profile\/api\/whitelist/],
    count: ({ apiAccess }) => apiAccess.get(101)!.ips.length,
    message: /IP address added/,
    typed: inputValue('IP address'),
    // Takes away the first allowed address while the form is open. The check fails if saving the
    // new address writes the older list back. On an empty list nothing is removed and the check
    // holds.
    concurrentChange: ({ apiAccess }) => {
      const [removedAddress] = apiAccess.get(101)!.ips.splice(0, 1);
      return () => !apiAccess.get(101)!.ips.includes(removedAddress);
    },
  },
  {
    name: 'Change a webhook',
    as: mara,
    goToLastStep: async (page) => {
      await openTab(page, 'Webhooks');
      await page.getByRole('row', { name: /A payment changes/ }).click();
      await page.getByLabel('Address', { exact: true }).fill('https://erp.northgate.example/new');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Save webhook' }),
    code: 'after',
    request: ['PATCH', /webhooks-api\/settings/],
    repeatable: true,
    message: /Settings updated/,
    concurrentChange: ({ webhookSettings }) => {
      const setting = webhookSettings[501][0];
      setting.enabled = !setting.enabled;
      // Copies the flag's value now. Comparing with the object alone would prove nothing, since
      // saving may change that same object. The form edits the address, so the flag should stay as
      // set here.
      const { enabled } = setting;
      return () => setting.enabled === enabled;
    },
    typed: inputValue('Address'),
  },
];
