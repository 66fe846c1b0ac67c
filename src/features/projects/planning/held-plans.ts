import type { RecordOf } from '@core/store/record-types';
import type { Store } from '@data/store/store';

export type Plan = RecordOf<'job-production-plan'>;

/** Returns the saved plans and templates from the store, without the abandoned ones. */
export function heldPlans(store: Store): Plan[] {
  return store.peekAll('job-production-plan').filter((plan) => !plan.isNew && plan.status !== 'abandoned');
}

/** Returns the project's plans from the store. */
export function heldPlansOf(store: Store, projectId: string): Plan[] {
  return heldPlans(store).filter((plan) => !plan.isTemplate && plan.projectId === projectId);
}
