import { type DocumentVerification, analysisOf } from './document-verification.service';

it.each<[string, DocumentVerification, object | undefined]>([
  ['as it is', { result: { resistantAi: { score: 'TRUSTED' } } }, { score: 'TRUSTED' }],
  [
    'out of a decision',
    {
      result: {
        resistantAi: { adaptive_decision_version: '2', decision_inputs: { fraud: { data: { score: 'WARNING' } } } },
      },
    },
    { score: 'WARNING' },
  ],
  ['from a decision without one', { result: { resistantAi: { adaptive_decision_version: '2' } } }, undefined],
])('reads the analysis of a document %s', (_, answer, found) => {
  expect(analysisOf(answer)).toEqual(found);
});
