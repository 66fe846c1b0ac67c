import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { dayOf, firstDayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { TimeCard } from '@records/time-cards/time-card';
import { zoneOf } from '@records/zones/zone-of';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { SummaryShiftsCard } from '../summary-shifts';
import { timeCardLink } from '../time-card-link';
import { CardSummaryRoute } from './card-summary.route';

const LEVELS = [
  { value: 'week', label: 'By week' },
  { value: 'month', label: 'By month' },
];

export const CardSummaryView = routeView(CardSummaryRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Time Card Summary"
    icon="time-card"
    toolbar={
      <div className="flex flex-wrap items-center gap-3">
        <DateRangeFilter
          label="Dates"
          isLabelHidden
          value={{ startOn: screen.startOnMin, endOn: screen.startOnMax }}
          onChange={({ startOn, endOn }) => assign(screen, { startOnMin: startOn, startOnMax: endOn })}
        />
        <SegmentedInput
          label="Totals"
          isLabelHidden
          options={LEVELS}
          value={screen.summaryLevel}
          onChange={(level) => (screen.summaryLevel = level)}
        />
        <Switch
          label="Include unapproved"
          value={screen.includeUnapproved}
          onChange={(isOn) => (screen.includeUnapproved = isOn)}
        />
      </div>
    }
  >
    <LoadedItems from={modelTask} empty={{ icon: 'time-card', title: 'No time cards in these dates' }}>
      {(cards) => <Totals cards={cards} level={screen.summaryLevel === 'month' ? 'month' : 'week'} />}
    </LoadedItems>
    <SummaryShiftsCard screen={screen} />
  </PageLayout>
));

const dayOfCard = (card: TimeCard) => dayOf(card.startAt ?? card.createdAt ?? 0, zoneOf(card));

const Totals = observer(function Totals({
  cards,
  level,
}: {
  cards: readonly TimeCard[];
  level: 'week' | 'month';
}) {
  const formatWhen = useFormatWhen();
  const rows = [...groupToMap(cards, (card) => firstDayOf(level, dayOfCard(card)))].map(([id, own]) => ({
    id,
    own,
    label: formatDay(id, level === 'month' ? 'MMMM YYYY' : '[Week of] ll'),
  }));

  return (
    <DataTable
      title="Hours"
      isExportable
      rows={rows}
      details={{
        labelOf: ({ label }) => label,
        render: ({ own }) => (
          <List>
            {own.map((card) => (
              <ListItem
                key={card.id}
                link={timeCardLink(card)}
                title={formatWhen(dayOfCard(card))}
                subtitle={formatJobLabel(card.jobProductionPlan)}
                aside={
                  <>
                    {formatNumber(card.totalHours, { precision: 2 })}
                    <StatusBadge status={card.status} />
                  </>
                }
              />
            ))}
          </List>
        ),
      }}
      columns={[
        { header: 'Period', value: ({ id }) => id, cell: ({ label }) => label },
        { header: 'Time cards', type: 'number', total: 'sum', value: ({ own }) => own.length },
        {
          header: 'Down minutes',
          type: 'number',
          total: 'sum',
          isWideOnly: true,
          value: ({ own }) => sumBy(own, 'downMinutes'),
        },
        {
          header: 'Hours',
          type: 'number',
          total: 'sum',
          format: { precision: 2 },
          value: ({ own }) => sumBy(own, 'totalHours'),
        },
      ]}
    />
  );
});
