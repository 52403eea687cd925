/*
 * Checks that analysisOf() finds the analysis in both shapes of a response, and gives undefined
 * for a decision that holds none.
 */
import { type DocumentVerification, analysisOf } from './document-verification.service';

// Each row gives the end of the test's name, the response and the expected analysis.
it.each<[string, DocumentVerification, object | undefined]>([
  ['from the result itself', { result: { resistantAi: { score: 'TRUSTED' } } }, { score: 'TRUSTED' }],
  [
    'from the inputs of a decision',
    {
      result: {
        resistantAi: { adaptive_decision_version: '2', decision_inputs: { fraud: { data: { score: 'WARNING' } } } },
      },
    },
    { score: 'WARNING' },
  ],
  [
    'as missing if a decision has no inputs',
    { result: { resistantAi: { adaptive_decision_version: '2' } } },
    undefined,
  ],
])('reads the analysis of a document %s', (_, verification, analysis) => {
  expect(analysisOf(verification)).toEqual(analysis);
});
