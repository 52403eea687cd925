/*
 * Checks the sums, the notes about missing scores and the parsing, with the newer and the older
 * formula side by side.
 */
import { MISSING, type Scores, olderRisk, readScores, riskTexts } from './risk.scores';

const incompleteNote = '(Some information is missing)';
const fiveScores = {
  companyJurisdictionCodeRisk: 2,
  companyCategoryRisk: 3,
  amlRisk: 1,
  monthlyTransactionVolumeRisk: 4,
  monthlyTransactionValueRisk: 5,
};

describe('risk scores', () => {
  // The five scores give 2 × 3 × 1 + 4 + 5 = 15, and the answers add 1 + 1 + 1 + 1000 to reach
  // 1018. A missing factor counts as 1, so an owners' score of 3 alone gives 1 + 3 = 4, but a
  // stored 0 makes the product 0 and leaves 9.
  it.each<[Scores | null, string, string]>([
    [null, '', ''],
    [{}, MISSING, MISSING],
    [fiveScores, '15 ', `15 ${incompleteNote}`],
    [{ UBORisk: 3 }, `4 ${incompleteNote}`, `4 ${incompleteNote}`],
    [{ ...fiveScores, amlRisk: 0 }, `9 ${incompleteNote}`, `9 ${incompleteNote}`],
    [{ amlRisk: '-NA-', UBORisk: '-NA-' }, MISSING, MISSING],
    [
      {
        ...fiveScores,
        moneyLaunderingRisk: 1,
        amlChecksRisk: 1,
        beneficialOwnersRisk: 1,
        entityAddressVerifiedRisk: 1000,
      },
      '15 ',
      '1018 ',
    ],
  ])('of %o result in %s and %s', (scores, initial, final) => {
    expect(riskTexts(scores)).toEqual({ initial, final });
  });

  it('follow another formula on the older pages, and are null if they cannot be parsed', () => {
    // The missing factors count as 1, so the product is 3, and the owners' score is added once
    // more to make 6.
    expect(olderRisk({ UBORisk: 3 })).toEqual({ initial: 3, final: 6 });
    expect([readScores('{'), readScores(null), readScores('{"amlRisk":1}')]).toEqual([null, null, { amlRisk: 1 }]);
  });
});
