import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { useSummary } from '@records/summaries/load-summary';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { Card } from '@ui/cards/card';
import { TextLink } from '@ui/navigation/text-link';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { DateTime } from 'luxon';
import { observer } from 'mobx-react-lite';

type NewTrucker = RecordOf<'newly-active-truckers.trucker'>;

const FIRST_TENDER = 'earliest_tender_accepted_at_within_previous_year';

/**
 * Lists truckers that have just started to work for the branch. Their first accepted tender of the past year is less than a month
 * old.
 */
export const NewlyActiveTruckers = observer(function NewlyActiveTruckers({ brokerId }: { brokerId: string }) {
  const store = useService(Store);
  const now = DateTime.fromJSDate(useService(Clock).now());
  const monthStart = now.minus({ months: 1 });

  const truckers = useComputedTask(brokerId, (broker) =>
    store.query('newly-active-truckers.trucker', {
      filter: { broker, [`${FIRST_TENDER}_min`]: monthStart.toJSDate().toISOString() },
      meta: { trucker: FIRST_TENDER },
      sort: `-${FIRST_TENDER}`,
    }),
  );

  return (
    <Card title="Newly Active Truckers" subtitle="They accepted their first tender within the last month">
      <LoadedItems from={truckers} empty={{ title: 'No trucker has started in the last month' }}>
        {(items) => (
          <TruckerTable
            truckers={items}
            days={{ startOn: monthStart.toISODate() ?? '', endOn: now.toISODate() ?? '' }}
          />
        )}
      </LoadedItems>
    </Card>
  );
});

interface TableProps {
  truckers: readonly NewTrucker[];
  days: { startOn: string; endOn: string };
}

const TruckerTable = observer(function TruckerTable({ truckers, days }: TableProps) {
  const format = useFormatDateTime();

  // If this request fails, the table still lists the truckers.
  const shifts = useSummary('shift-summary', {
    ...days,
    groupBy: ['trucker'],
    filters: { trucker: truckers.map(({ id }) => id).join(',') },
  }).value;

  return (
    <DataTable
      rows={truckers}
      columns={[
        {
          header: 'Trucker',
          value: (trucker) => trucker.companyName,
          cell: (trucker) => (
            <TextLink to={`${TRUCKER}.monitor`} params={{ trucker_id: trucker.id }}>
              {trucker.companyName}
            </TextLink>
          ),
        },
        {
          header: 'First Tender Accepted',
          value: (trucker) => trucker.earliestTenderAcceptedAtWithinPreviousYear,
          cell: (trucker) =>
            format(trucker.earliestTenderAcceptedAtWithinPreviousYear, 'll', {
              timeZone: zoneOf(trucker),
              asEntered: true,
            }),
        },
        {
          header: 'Shifts',
          type: 'number',
          value: ({ id }) => shifts?.getMetric([id], 'shift_count'),
        },
      ]}
    />
  );
});
