import { TractorReadingsCard } from '@features/equipment/readings/tractor-readings-card';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { onDemand } from '@ui/loading/on-demand';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import type { DayProps, DriverDayProps } from '../active-day';
import { TicketItem, totalsOf } from '../tickets/ticket-item';

const DayMovement = onDemand(async () => (await import('./day-movement')).DayMovement);
const ActiveShiftMap = onDemand(async () => (await import('./active-shift-map')).ActiveShiftMap);
const TimeSheetCard = onDemand(async () => (await import('./time-sheet-card')).TimeSheetCard, null);

/** The cards for the whole day, not for one shift. A driver has one driver day for each trucker, and after midnight also last night's. */
export const DriverDayCards = observer(function DriverDayCards({ day }: DayProps) {
  const formatDateTime = useFormatDateTime();

  return (
    <>
      <ServerErrors
        heading="Part of the day could not be loaded"
        errors={day.fetchActiveDriverDayTask.serverErrors}
        onRetry={day.reloadDriverDay}
      />
      {day.driverDays.map((driverDay) => (
        <Fragment key={driverDay.id}>
          {day.driverDays.length > 1 && (
            <p className="font-medium text-ink-muted">
              <Facts
                of={[
                  driverDay.trucker?.companyName,
                  formatDateTime(driverDay.earliestStartAt, 'ddd, MMM D', { timeZone: zoneOf(driverDay) }),
                ]}
              />
            </p>
          )}
          <TractorReadingsCard driverDay={driverDay} afterSave={day.reloadDriverDay} />
          {driverDay.trucker?.isExpectingTruckerShiftSetTimeSheets && <TimeSheetCard driverDay={driverDay} />}
          <TicketsCard day={day} driverDay={driverDay} />
        </Fragment>
      ))}
    </>
  );
});

const TicketsCard = observer(function TicketsCard({ day, driverDay }: DriverDayProps) {
  const tickets = day.ticketsOf(driverDay.tenderJobScheduleShifts);
  const { serverErrors, lastValue: areKnown } = day.fetchTicketsTask;
  const hasFailed = serverErrors.length > 0;
  const emptyTitle = areKnown ? 'No tickets yet' : 'Loading tickets…';

  return (
    <Card>
      <CardSection
        title="Day's Tickets"
        sectionName={`tickets ${driverDay.id}`}
        summary={(areKnown || tickets.length > 0) && totalsOf(tickets)}
      >
        {tickets.length === 0 ? (
          <EmptyState isCompact title={hasFailed ? 'Tickets could not be loaded' : emptyTitle} />
        ) : (
          <List aria-label="Tickets of the day">
            {tickets.map((ticket) => (
              <TicketItem key={ticket.id} day={day} ticket={ticket} />
            ))}
          </List>
        )}
        <DayMovement driverDay={driverDay} />
      </CardSection>
      <CardSection title="Track of the Shift Under Way" sectionName={`track ${driverDay.id}`}>
        <ActiveShiftMap driverDay={driverDay} />
      </CardSection>
    </Card>
  );
});
