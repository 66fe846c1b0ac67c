import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CREDENTIALS, type Requirement } from './plan-crew';

const INCLUDE = [
  'crew-requirement',
  `crew-requirement.${CREDENTIALS}`,
  `crew-requirement.${CREDENTIALS}.credential-classification`,
];

/** Requires a kind of credential from everybody who fills the requirement. */
export function* addCredential(
  requirement: Requirement,
  credentialClassificationId: string | null,
): Flow<RecordOf<'crew-requirement-credential-classification'>> {
  const link = requirement.use(Store).create('crew-requirement-credential-classification');

  return yield* saveValues(
    link,
    { crewRequirement: requirement, credentialClassificationId },
    { include: INCLUDE },
  );
}
