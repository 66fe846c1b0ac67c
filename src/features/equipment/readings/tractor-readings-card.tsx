import { useService } from '@core/services/use-service';
import { latest } from '@lib/dates/compare-dates';
import { formatDay } from '@lib/dates/format-in-zone';
import { addMinutes } from '@lib/dates/instant';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { zoneOf, type Placed } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { formatReadings, formatTractor, type Reading, readingTimesOf, type ReadTractor } from './readings';
import { ReadingsDialog } from './readings-dialog';

interface Props {
  /** A full record or a light copy. Load its readings with `unit-of-measure`. */
  driverDay?: Maybe<
    Placed & {
      id: string;
      earliestStartAt: Maybe<Date>;
      driverId: string | null;
      tractorId: string | null;
      tractor: ReadTractor | null;
      tenderJobScheduleShifts: readonly { tractor: ReadTractor | null }[];
      odometerReadings: readonly Reading[];
      fuelConsumptionReadings: readonly Reading[];
    }
  >;
  tractorId?: Maybe<string>;
  /** More readings, to show beside those of `driverDay`. */
  readings?: readonly Reading[];
  /** If missing, administrators and the day's driver can add readings. */
  canSetReadings?: boolean;
  /** Called after a save and after a delete. */
  afterSave?: () => void;
}

/** Shows the odometer and fuel readings of a driver's day. Folded up, it shows only the first and the last time. */
export const TractorReadingsCard = observer(function TractorReadingsCard(props: Props) {
  const { driverDay, readings = [], afterSave } = props;
  const { isAdmin, userId } = useService(SessionUser);
  const [isExpanded, setIsExpanded] = useState(false);
  const nav = useService(NavHierarchy);
  const formatInPlace = useFormatInPlace();
  const zone = zoneOf(driverDay ?? nav);
  const [edited, setEdited] = useState<readonly Reading[] | null>(null);

  const times = readingTimesOf([
    ...(driverDay?.odometerReadings ?? []),
    ...(driverDay?.fuelConsumptionReadings ?? []),
    ...readings,
  ]);
  const lastReadAt = times.at(-1)?.first.readingAt;
  const shown = isExpanded ? times : uniq(compact([times[0], times.at(-1)]));
  const tractorId = props.tractorId ?? driverDay?.tractorId ?? times[0]?.first.tractorId;
  const shifts = driverDay?.tenderJobScheduleShifts ?? [];
  // A truck may have been exchanged during the day, and two shifts may have different ones.
  const tractors = uniq(
    compact([driverDay, ...shifts, ...times.map(({ first }) => first)].map((each) => each?.tractor)),
  );
  const canSetReadings = props.canSetReadings ?? (isAdmin || driverDay?.driverId === userId);

  return (
    <Card
      title="Tractor Readings"
      icon="gauge"
      actions={
        canSetReadings &&
        driverDay &&
        tractorId && (
          <Btn icon="plus" onClick={() => setEdited([])}>
            Add Readings
          </Btn>
        )
      }
    >
      {times.length === 0 ? (
        <EmptyState isCompact title={tractorId ? 'No readings yet' : 'No tractor is assigned'} />
      ) : (
        <List aria-label="Tractor readings">
          {shown.map((time) => (
            <ListItem
              key={time.id}
              title={joinPresent([formatReadings(time.odometer), formatReadings(time.fuel)], ' · ')}
              subtitle={
                <Facts
                  of={[
                    formatInPlace(time.first.readingAt, 'LT', zone),
                    formatDay(time.first.readingOn, 'MMM D'),
                    time.first.stateCode,
                    tractors.length > 1 && time.first.tractor && formatTractor(time.first.tractor),
                  ]}
                />
              }
              actions={
                canSetReadings && (
                  <>
                    <Btn size="sm" variant="ghost" icon="edit" onClick={() => setEdited(time.readings)}>
                      Edit
                    </Btn>
                    <DeleteBtn size="sm" model={time.readings} afterDestroy={afterSave} />
                  </>
                )
              }
            />
          ))}
        </List>
      )}

      {times.length > 2 && (
        <CardBody className="py-2">
          <Btn variant="ghost" size="sm" onClick={() => setIsExpanded(!isExpanded)}>
            {isExpanded ? 'Show first and last' : `Show all ${times.length}`}
          </Btn>
        </CardBody>
      )}

      {edited && (
        <ReadingsDialog
          driverDayId={driverDay?.id}
          tractorId={edited[0]?.tractorId ?? tractorId}
          tractors={tractors}
          timeZoneId={zone}
          workStartAt={driverDay?.earliestStartAt ?? times[0]?.first.readingAt}
          earliestAt={latest([driverDay?.earliestStartAt, lastReadAt && addMinutes(lastReadAt, 1)])}
          readings={edited}
          lastStateCode={times.at(-1)?.first.stateCode}
          onClose={() => setEdited(null)}
          afterSave={() => {
            setEdited(null);
            afterSave?.();
          }}
        />
      )}
    </Card>
  );
});
