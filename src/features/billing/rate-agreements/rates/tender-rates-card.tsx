import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { formatPrice } from '@lib/numbers/format-number';
import { loadAdjustments } from '@records/rates/load-adjustments';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

class TenderRates extends ViewState<{ rateId: string }> {
  readonly pages = pagedModelTask(
    this,
    'rate',
    () => ({ filter: { 'parent-rate': this.props.rateId }, include: 'rated' }),
    { afterLoadPage: (rates) => this.loadPricesAndJobs(rates) },
  );

  override setUp(): void {
    this.watch(
      () => this.props.rateId,
      () => this.pages.start(),
    );
  }

  /**
   * Loads the adjustments, and the tenders with their jobs. The query for the rates cannot include the jobs, because other rates
   * belong to agreements, which have none.
   */
  private *loadPricesAndJobs(rates: readonly RecordOf<'rate'>[]): Flow {
    yield* loadAdjustments(this.app, rates);
    yield* all(
      (['broker-tender', 'customer-tender'] as const).map((type) => {
        const tenders = rates.filter(({ ratedModelName }) => ratedModelName === type);

        return this.use(QueryAll).byIds(
          type,
          tenders.map(({ ratedId }) => ratedId ?? ''),
          { include: 'job.job-production-plan' },
        );
      }),
    );
  }
}

/** The rates that the server made from this one for tenders. There may be thousands, so more come at the press of a button. */
export const TenderRatesCard = observer(function TenderRatesCard({ rateId }: { rateId: string }) {
  const { pages } = useViewState(TenderRates, { rateId });

  return (
    <Card title="Tenders With This Rate">
      <LoadedList
        aria-label="Tenders with this rate"
        from={pages}
        autoLoadLimit={0}
        empty={{ isCompact: true, title: 'No tender has taken this rate yet' }}
      >
        {(rate) => {
          const { rated, ratedId } = rate;
          const tender = rated?.isA('tender') ? rated : undefined;
          const plan = tender?.job?.jobProductionPlan;

          return (
            <ListItem
              link={tender && tenderLink(tender)}
              title={formatJobLabel(plan) || `Tender #${ratedId ?? ''}`}
              subtitle={formatDay(plan?.startOn, 'll')}
              aside={formatPrice(rate.priceOn(plan?.startOn))}
            />
          );
        }}
      </LoadedList>
    </Card>
  );
});
