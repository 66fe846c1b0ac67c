import { useApp } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays, type Day, dayOf, endOfDay } from '@lib/dates/day';
import { inZone } from '@lib/dates/instant';
import { readersZone, type Zone } from '@lib/dates/zone';
import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { isUnderWay } from './under-way';

const INCLUDES = [
  'accepted-trucker',
  'accepted-trucker.broker',
  'job-schedule-shift',
  'job-schedule-shift.customer',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-production-plan',
  'job-schedule-shift.job.job-site',
];

/** From two weeks ago to the end of yesterday. */
function periodOf(now: Date, zone: Zone) {
  return {
    'shift-starts-before': inZone(endOfDay(addDays(dayOf(now, zone), -1), zone), zone).toISO(),
    'end-at-min': inZone(now, zone).minus({ weeks: 2 }).toISO(),
  };
}

/**
 * Reminds the driver of recent shifts that still lack a time card. Each leads to its day, where the card is the next step.
 * A night's shift that still runs needs none yet.
 */
export const ShiftsWithoutTimeCards = observer(function ShiftsWithoutTimeCards({
  onShowDay,
}: {
  onShowDay: (day: Day) => void;
}) {
  const app = useApp();
  const clock = app.use(Clock);
  const formatDateTime = useFormatDateTime();
  const [period] = useState(() => periodOf(clock.now(), readersZone(clock)));

  const loaded = useComputedTask(app.use(SessionUser).userId, (userId) =>
    app.use(QueryAll).perform('tender-job-schedule-shift', {
      filter: {
        cancelled: false,
        'related-tender-status': 'accepted',
        'on-time-card': false,
        'tender-type': 'BrokerTender',
        ...period,
        'expects-time-cards': true,
        'seller-operations-contact': userId,
        'is-managed': true,
      },
      include: INCLUDES,
      sort: '-start-at',
    }),
  );

  const shifts = (loaded.value ?? []).filter(
    (shift) =>
      !shift.isExpectingTimeCardPreApproval &&
      !shift.idsOf('timeCards').some(Boolean) &&
      !isUnderWay(shift, clock.now()),
  );

  if (shifts.length === 0)
    return (
      <ServerErrors
        heading="Missing time cards could not be checked"
        errors={loaded.errors}
        onRetry={loaded.retry}
      />
    );

  return (
    <Card>
      <CardSection
        title={`${countOf(shifts.length, 'shift')} without a time card`}
        sectionName="missing cards"
        tone="orange"
      >
        <List aria-label="Shifts without a time card">
          {shifts.map(({ id, startAt, timeZoneId, jobProductionPlan, customer }) => (
            <ListItem
              key={id}
              title={formatJobName(jobProductionPlan)}
              subtitle={
                <Facts
                  of={[
                    formatDateTime(startAt, 'ddd, MMM D, LT', { timeZone: timeZoneId }),
                    customer?.companyName,
                  ]}
                />
              }
              actions={
                startAt && (
                  <Btn onClick={() => onShowDay(dayOf(startAt, timeZoneId ?? readersZone(clock)))}>
                    Open Day
                  </Btn>
                )
              }
            />
          ))}
        </List>
      </CardSection>
    </Card>
  );
});
