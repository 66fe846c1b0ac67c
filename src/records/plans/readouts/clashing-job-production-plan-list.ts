import { compact, type Maybe } from '@lib/values/presence';

/** Plans with the same job numbers, so that a ticket could belong to any of them. */
export class ClashingJobProductionPlanList<
  Plan extends { readonly rawJobNumbers: Maybe<readonly Maybe<string>[]> },
> {
  constructor(readonly plans: readonly Plan[]) {}

  get allRawJobNumbers(): Maybe<string>[] {
    return this.plans.flatMap((plan) => plan.rawJobNumbers ?? []);
  }

  get isNamesClashing(): boolean {
    const numbers = compact(this.allRawJobNumbers);

    return new Set(numbers).size < numbers.length;
  }
}
