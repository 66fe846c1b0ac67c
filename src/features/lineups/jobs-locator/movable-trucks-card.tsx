import type { Loadable } from '@core/tasks/loadable';
import { MoveDriversToPlan } from '@features/lineups/move-drivers/move-drivers-to-plan';
import { startSiteKey } from '@features/shifts/editing/start-site-key';
import { formatJobName } from '@lib/labels/job-labels';
import { splitCommaList, toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { CellKind } from './cell-colors';
import type { LocatorPlan } from './records/locator-plan';
import type { LocatorShift } from './records/locator-shift';
import type { TruckMover } from './truck-mover';

interface Props {
  mover: TruckMover;
  /** The load of the day's plans. It starts anew when the user chooses a plan, because the trailers of this plan then filter them. */
  plans: Loadable<readonly LocatorPlan[]>;
  receiver: LocatorPlan;
  afterMove: () => void;
}

/** Lists the trucks that could help a plan, the best ones first. The user picks some and moves them there. */
export const MovableTrucksCard = observer(function MovableTrucksCard(props: Props) {
  const { mover, plans, receiver, afterMove } = props;
  const [isMoving, setMoving] = useState(false);
  const chosen = mover.truckerShiftsToMove;

  function finish() {
    setMoving(false);
    mover.setTruckReceiverPlan(receiver.id);
    afterMove();
  }

  return (
    <Card
      title={`Trucks for ${formatJobName(receiver)}`}
      actions={
        <Btn variant="primary" isDisabled={chosen.length === 0} onClick={() => setMoving(true)}>
          {chosen.length > 0 ? `Move ${countOf(chosen.length, 'Driver')}` : 'Move Drivers'}
        </Btn>
      }
    >
      <MoverFilters mover={mover} receiver={receiver} />
      <TruckTable mover={mover} plans={plans} />

      {isMoving && (
        <Dialog
          size="lg"
          title="Move Drivers"
          description={formatJobName(receiver)}
          onClose={() => setMoving(false)}
        >
          <MoveDriversToPlan
            planId={receiver.id}
            startSite={startSiteKey(receiver.selectedStartSite)}
            startsPicked
            isDispatching
            loadDrivers={() =>
              chosen.map((shift) => ({
                tender_job_schedule_shift_id: shift.id,
                driver_name: shift.sellerOperationsContact?.name,
                trailer_number: shift.trailer?.number,
              }))
            }
            afterEachMove={mover.forgetDriver}
            onComplete={finish}
          />
        </Dialog>
      )}
    </Card>
  );
});

const MoverFilters = observer(function MoverFilters({ mover, receiver }: Pick<Props, 'mover' | 'receiver'>) {
  const sites = uniq(compact([receiver.startSite, receiver.jobSite, ...receiver.materialSites]));
  const names = splitCommaList(mover.selectedDriverFilters || null);

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap gap-x-5 gap-y-2">
        {mover.driverFilters.map(({ attribute, label, isDisabled }) => (
          <Checkbox
            key={attribute}
            label={label}
            isDisabled={isDisabled}
            value={names.includes(attribute)}
            onChange={() => mover.setDriverFilters(toggled<string>(names, attribute).join(','))}
          />
        ))}
      </div>
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-3">
        <Select
          label="Send trucks to"
          value={receiver.selectedStartSite ?? receiver.startSite ?? null}
          options={sites.map((site) => ({ value: site, label: site.name ?? 'Unnamed site' }))}
          onChange={(site) => (receiver.selectedStartSite = site)}
        />
        <NumberInput
          label="Distance"
          suffix="mi at most"
          min={0}
          value={mover.filterByTruckDistanceMiles}
          onChange={(miles) => (mover.filterByTruckDistanceMiles = miles)}
        />
        <NumberInput
          label="Worked"
          suffix="h at most"
          min={0}
          value={mover.filterByHoursWorked}
          onChange={(hours) => (mover.filterByHoursWorked = hours)}
        />
      </div>
    </CardBody>
  );
});

const TruckTable = observer(function TruckTable({ mover, plans }: Pick<Props, 'mover' | 'plans'>) {
  const { fullStarShifts, halfStarShifts } = mover.bestMovableShifts;
  const starOf = (shift: LocatorShift) =>
    fullStarShifts.includes(shift) ? 2 : halfStarShifts.includes(shift) ? 1 : 0;

  const rows = sortBy(
    mover.shiftMovementCandidates,
    (shift) => -starOf(shift),
    (shift) => (isPresent(shift.movementCost) ? 0 : 1),
    (shift) => shift.movementCost,
  );
  if (rows.length === 0)
    return (
      <Loaded from={plans}>
        {() => (
          <EmptyState
            isCompact
            icon="truck"
            title="No truck can move"
            description="Loosen the filters to see others."
          />
        )}
      </Loaded>
    );

  const cell = (value: Maybe<number>, kind: CellKind, text: string) => {
    const { bgColor: background, textColor: color } = mover.getColors(value, kind);

    return (
      <span className="rounded-xs px-1.5 py-0.5" style={{ background, color }}>
        {text}
      </span>
    );
  };

  return (
    <DataTable
      aria-label="Trucks to move"
      rows={rows}
      columns={[
        {
          header: 'Driver',
          value: (shift) => shift.sellerOperationsContact?.name,
          cell: (shift) => (
            <div className="flex flex-wrap items-center gap-2">
              <Checkbox
                label={shift.sellerOperationsContact?.name ?? 'No driver'}
                value={mover.truckerShiftIdsToMove.includes(shift.id)}
                isDisabled={!shift.sellerOperationsContact}
                onChange={() => mover.setTruckerShiftIdsToMove(shift.id)}
              />
              {starOf(shift) > 0 && (
                <Badge variant="soft" tone={starOf(shift) === 2 ? 'green' : 'yellow'}>
                  {starOf(shift) === 2 ? '★ Free then' : '½★ Could join'}
                </Badge>
              )}
              {shift.driverLocationEstimateWrapper?.isLive && <Badge>Live</Badge>}
            </div>
          ),
        },
        { header: 'Plan', value: (shift) => formatJobName(shift.jobProductionPlan), isWideOnly: true },
        {
          header: 'Worked',
          type: 'number',
          value: (shift) => shift.minutesWorked,
          cell: (shift) => {
            const hours = shift.minutesWorked / 60;
            return cell(hours, 'minutesWorked', `${formatNumber(hours, { precision: 1 })}h`);
          },
        },
        {
          header: 'Drive',
          type: 'number',
          value: (shift) => shift.travelMinutesToReceivingPlan,
          cell: ({ travelMinutesToReceivingPlan: minutes }) =>
            isPresent(minutes) &&
            cell(
              minutes / 60,
              'travelMinutesToReceivingPlan',
              `${formatNumber(minutes, { precision: 0 })} min`,
            ),
        },
        {
          header: 'Cost',
          type: 'number',
          value: (shift) => shift.movementCost,
          cell: ({ movementCost: cost }) =>
            isPresent(cost) && cell(cost, 'movementCost', formatNumber(cost, { format: '$0,0' })),
        },
      ]}
    />
  );
});
