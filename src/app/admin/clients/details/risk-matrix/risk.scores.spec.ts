import { MISSING, type Scores, brokenBound, olderRisk, readScores, riskTexts } from './risk.scores';

const some = '(Some information is missing)';
const five = {
  companyJurisdictionCodeRisk: 2,
  companyCategoryRisk: 3,
  amlRisk: 1,
  monthlyTransactionVolumeRisk: 4,
  monthlyTransactionValueRisk: 5,
};

describe('risk scores', () => {
  it.each<[Scores | null, string, string]>([
    [null, '', ''],
    [{}, MISSING, MISSING],
    [five, '15 ', `15 ${some}`],
    [{ UBORisk: 3 }, `4 ${some}`, `4 ${some}`],
    [{ ...five, amlRisk: 0 }, `9 ${some}`, `9 ${some}`],
    [{ amlRisk: '-NA-', UBORisk: '-NA-' }, MISSING, MISSING],
    [
      { ...five, moneyLaunderingRisk: 1, amlChecksRisk: 1, beneficialOwnersRisk: 1, entityAddressVerifiedRisk: 1000 },
      '15 ',
      '1018 ',
    ],
  ])('of %o come to %s and %s', (scores, initial, final) => {
    expect(riskTexts(scores)).toEqual({ initial, final });
  });

  it.each<[Scores, string | undefined]>([
    [{ companyJurisdictionCodeRisk: 1000, companyCategoryRisk: 1000, amlRisk: 1000, UBORisk: null }, undefined],
    [{ companyJurisdictionCodeRisk: 6 }, 'Company Jurisdiction Risk Score should be between 1 and 5'],
    [{ monthlyTransactionVolumeRisk: 2.5, monthlyTransactionValueRisk: 9 }, undefined],
    [{ monthlyTransactionValueRisk: 9.5 }, 'Monthly Transaction Value Risk Score should be between 1 and 9'],
    [{ amlRisk: 2, UBORisk: 7 }, 'AML Risk Score should be 1 or 1000'],
    [{ companyCategoryRisk: '-NA-' }, undefined],
  ])('%o can be saved unless %s', (scores, problem) => {
    expect(brokenBound(scores)).toBe(problem);
  });

  it('follows the formula of the older pages there, and reads nothing from a broken text', () => {
    expect(olderRisk({ UBORisk: 3 })).toEqual({ initial: 3, final: 6 });
    expect([readScores('{'), readScores(null), readScores('{"amlRisk":1}')]).toEqual([null, null, { amlRisk: 1 }]);
  });
});
