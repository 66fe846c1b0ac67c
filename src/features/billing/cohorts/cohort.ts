import type { RecordOf } from '@core/store/record-types';
import { joinPresent } from '@lib/text/join';

export type Cohort = RecordOf<'service-type-unit-of-measure-cohort'>;

export const COHORT_INCLUDES = 'trigger,trigger.service-type,trigger.unit-of-measure,customer';

export function cohortName({ name }: Cohort): string {
  return name || 'Unnamed group';
}

/** Returns the labels of the cohort's units. Deleted units are left out. */
export function memberLabels(cohort: Cohort): string {
  const units = cohort.serviceTypeUnitOfMeasures.value ?? [];

  return joinPresent(
    units.map(({ isDestroyed, label }) => !isDestroyed && label),
    ', ',
  );
}
