import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/frame/plan';
import { compact } from '@lib/values/presence';
import { loadAdjustments } from '@records/rates/load-adjustments';
import { FinancialRights } from '@session/rights/financial-rights';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { Fragment, type ReactNode } from 'react';
import { loadPlanTenders } from './load-plan-tenders';
import { TenderRates } from './tender-rates';

interface Props {
  planIds: readonly string[];
  emptyText: string;
  /** When this value changes, the rates load again. */
  version?: string | null;
  /** Returns a heading for each plan's rates, if there may be several plans. */
  heading?: (plan: Plan) => ReactNode;
}

/** Shows what the customers pay and what each trucker is paid, for those of these plans that are approved. */
export const PlanRates = observer(function PlanRates({ planIds, emptyText, version, heading }: Props) {
  const queryAll = useService(QueryAll);
  const { canUserViewTruckerFinancials: canSeeBrokerTenders } = useService(FinancialRights);

  const plans = useComputedTask([planIds.join(), version, canSeeBrokerTenders], function* () {
    const withTenders = yield* loadPlanTenders(queryAll, planIds, canSeeBrokerTenders);
    const jobs = compact(withTenders.map(({ zombieJob }) => zombieJob));
    const tenders = jobs.flatMap((job) => [
      ...job.customerTenders,
      ...(canSeeBrokerTenders ? job.brokerTenders : []),
    ]);
    const rates = tenders.flatMap((tender) => tender.rates);
    yield* loadAdjustments(queryAll.app, rates);

    return withTenders;
  });

  return (
    <LoadedItems from={plans} empty={{ title: emptyText, isCompact: true }}>
      {(loaded) =>
        loaded.map((plan) => (
          <Fragment key={plan.id}>
            {heading?.(plan)}
            <TenderRates plan={plan} tenderType="customer" />
            {canSeeBrokerTenders && <TenderRates plan={plan} tenderType="broker" />}
          </Fragment>
        ))
      }
    </LoadedItems>
  );
});
