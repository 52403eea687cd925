import { stripVTControlCharacters } from 'node:util';

import { test } from '../test';
import type { Action } from './action';
import { actions } from './actions';
import { type FaultName, faults } from './faults';
import { Run } from './run';

const matches = (name: string, pattern = '') => new RegExp(pattern, 'i').test(name);
const { FAULTS_ONLY, FAULTS_KINDS } = process.env;
const faultNames = (Object.keys(faults) as FaultName[]).filter((name) => matches(name, FAULTS_KINDS));

/** Each try checks the books itself. */
test.use({ areBooksChecked: false });

/**
 * Tries each action with each fault: whatever goes wrong, the action is done once or not at all, and the page says which. Each
 * action uses a single page, since signing in and loading take most of the time.
 */
for (const action of actions.filter(({ name }) => matches(name, FAULTS_ONLY)))
  test(action.name, async ({ page, world }) => {
    const run = new Run(page, world, action);
    await run.open();
    const problems: string[] = [];
    let isReady = false;
    for (const name of faultNames.filter((faultName) => appliesTo(faultName, action))) {
      // If the button can't be reached, no fault can be tried.
      if ('needsFreshPage' in faults[name] || !isReady) await test.step(`ready for: ${name}`, () => run.startAgain());
      isReady = true;
      try {
        await run.resetBeforeFault();
        await faults[name].simulate(run);
        run.expectBalanced();
      } catch (error) {
        await run.setOnline(true);
        const [problem] = stripVTControlCharacters(`${error}`).split('\n');
        problems.push(`${name}: ${problem} (${[...run.messages].join(' / ')})`);
        isReady = false;
      }
    }
    test.expect(problems).toEqual([]);
  });

function appliesTo(name: FaultName, action: Action): boolean {
  const fault = faults[name];
  return !action.skippedFaults?.[name] && (!('appliesTo' in fault) || fault.appliesTo(action));
}
