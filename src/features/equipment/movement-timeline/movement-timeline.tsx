import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { Switch } from '@ui/inputs/switch';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TimelineEvents } from './timeline-events';
import { getCostFromPickupRequirements, getTravelHoursFromPickupRequirements } from './travel';

type Movement = RecordOf<'equipment-movement-requirement'>;

const MOVE = 'equipment-movement-requirement';
const STOP_REQUIREMENT = 'stop-requirements';
const STOP = `${STOP_REQUIREMENT}.stop`;
const INCLUDES = [
  'broker',
  'equipment',
  'equipment.equipment-classification',
  'origin',
  'destination',
  STOP_REQUIREMENT,
  `${STOP_REQUIREMENT}.requirement`,
  STOP,
  `${STOP}.stop-requirements`,
  `${STOP}.stop-completion`,
  `${STOP}.stop-completion.created-by`,
  `${STOP}.trip`,
  `${STOP}.trip.broker`,
  `${STOP}.trip.stops`,
  // Includes all machines of the trip, because the driver's pay is split among them.
  `${STOP}.trip.stops.${STOP_REQUIREMENT}`,
  `${STOP}.trip.job-production-plan`,
  `${STOP}.location`,
];

/** The moves to show: those of a branch or a machine on some days, or certain ones. */
type Props =
  | { of: { broker: string } | { equipment: string }; startDate: Day; endDate: Day }
  | { of: { ids: readonly string[] }; startDate?: undefined; endDate?: undefined };

/** Shows where machines were moved, how long that took, and what it cost. */
export const MovementTimeline = observer(function MovementTimeline({ of, startDate, endDate }: Props) {
  const queryAll = useService(QueryAll);
  const store = useService(Store);
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const [isHidingIncompleteStops, setHidingIncompleteStops] = useState(false);
  const [isHidingFinancials, setHidingFinancials] = useState(false);
  const [selectedEquipments, setSelectedEquipments] = useState<readonly string[]>([]);

  const isWanted = (move: Movement) => {
    if (startDate === undefined) return of.ids.includes(move.id);
    const isOfOwner = 'equipment' in of ? move.equipmentId === of.equipment : move.brokerId === of.broker;

    return isOfOwner && !!move.originOn && move.originOn >= startDate && move.originOn <= endDate;
  };
  const findMoves = () => store.peekAll(MOVE).filter((move) => isListed(move) && isWanted(move));

  // `current` is empty while other days load. Otherwise, the old moves would pass for those of the new days.
  const { current: loading } = useComputedTask(
    startDate === undefined
      ? { ids: of.ids }
      : {
          ...of,
          origin_at_min_min: startOfDay(startDate, zone).toISOString(),
          'origin-at-min-max': endOfDay(endDate, zone).toISOString(),
        },
    function* (wanted) {
      const byIds = (ids: readonly string[]) => queryAll.byIds(MOVE, ids, { include: INCLUDES });
      if (wanted.ids) return yield* byIds(wanted.ids);

      const returned = yield* queryAll.perform(MOVE, { filter: wanted, include: INCLUDES });
      yield* rereadOthers({ shown: findMoves(), returned }, byIds);
      return returned;
    },
  );

  const isChosen = ({ equipmentId }: Movement) =>
    selectedEquipments.length === 0 || selectedEquipments.includes(equipmentId ?? '');
  const moves = loading.value ? findMoves().filter(isChosen) : [];

  const planIds = [
    ...new Set(
      compact(
        moves.flatMap((move) => move.stopRequirements.map(({ stop }) => stop?.trip?.jobProductionPlanId)),
      ),
    ),
  ];
  const plans = useComputedTask(planIds, (ids) =>
    queryAll.byIds('job-production-plan', ids, { include: 'time-cards' }),
  );

  const paidPlans = plans.current.value;

  const pickupsOf = (list: readonly Movement[]) =>
    list.flatMap((move) => move.stopRequirements.filter(({ kind }) => kind === 'origin'));
  const figuresOf = (list: readonly Movement[]) => ({
    hours: `${formatNumber(getTravelHoursFromPickupRequirements(pickupsOf(list)), { type: 'hours' })}h`,
    cost: paidPlans && formatCurrency(getCostFromPickupRequirements(pickupsOf(list), paidPlans)),
  });
  const total = figuresOf(moves);
  const byMachine = sortBy([...groupToMap(moves, ({ equipment }) => equipment)], ([machine]) =>
    formatEquipmentLabel(machine),
  );

  return (
    <>
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
        {'broker' in of && (
          <div className="w-64 max-sm:w-full">
            <EquipmentPicker
              label="Equipment"
              isLabelHidden
              isMultiple
              isGrouped
              branchId={of.broker}
              blankLabel="All equipment"
              value={selectedEquipments}
              onChange={(ids: string[]) => setSelectedEquipments(ids)}
            />
          </div>
        )}
        <Switch
          label="Hide Incomplete Stops"
          value={isHidingIncompleteStops}
          onChange={setHidingIncompleteStops}
        />
        <Switch label="Hide Financials" value={isHidingFinancials} onChange={setHidingFinancials} />
      </div>

      <Loaded from={loading}>
        {() =>
          moves.length === 0 ? (
            <Card>
              <EmptyState icon="equipment-movement" title="Nothing was moved on these days" />
            </Card>
          ) : (
            <>
              <Card>
                <CardCells>
                  <CardCell label="Moves">{moves.length}</CardCell>
                  <CardCell label="Travel time">{total.hours}</CardCell>
                  {!isHidingFinancials && (
                    <CardCell label="Cost" isLoading={plans.isComputing}>
                      {total.cost}
                    </CardCell>
                  )}
                </CardCells>
                {!isHidingFinancials && (
                  <FailedPart heading="The costs could not be loaded" from={plans} className="m-gutter" />
                )}
              </Card>

              {byMachine.map(([machine, own]) => {
                const { hours, cost } = figuresOf(own);

                return (
                  <Card
                    key={machine?.id ?? ''}
                    title={formatEquipmentLabel(machine) || 'No equipment'}
                    subtitle={machine?.classificationName}
                    actions={
                      <span className="text-sm text-ink-muted tabular-nums">
                        {joinPresent([hours, !isHidingFinancials && cost], ', ')}
                      </span>
                    }
                  >
                    <TimelineEvents moves={own} isHidingIncompleteStops={isHidingIncompleteStops} />
                  </Card>
                );
              })}
            </>
          )
        }
      </Loaded>
    </>
  );
});
