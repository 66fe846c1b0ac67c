import type { Trip } from '@features/equipment/dispatching/trip-plan';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { FoldButton } from '@ui/cards/fold-button';
import { DropTarget } from '@ui/drag/drop-target';
import { useMedia } from '@ui/layout/use-media';
import { LoadingRows } from '@ui/loading/loading-rows';
import { NearView } from '@ui/scrolling/near-view';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { titleOf } from '../board';
import { useBoard } from '../board-context';
import { MoveCard } from './move-card';
import { PlanNeeds } from './plan-needs';
import { TripCard } from './trip-card';

const CARD_HEIGHT = 84;
const NEEDS_HEIGHT = 62;
const NEED_HEIGHT = 24;

/** A day of the board. Machines that still need a move or a trip are on the left, the trips on the right. */
export const BoardDay = observer(function BoardDay({ day }: { day: Day }) {
  const { lists, screen, drag, drops, openDialog } = useBoard();
  const name = formatDay(day, 'dddd, MMM D');

  const plans = lists.plansOn(day);
  const moves = lists.movesOn(day);
  const trips = lists.trips.filter((trip) => trip.effectiveTripStartOn === day);
  const needCount = plans.reduce((count, plan) => count + lists.needsOn(day, plan).length, 0);
  const waiting = compact([
    needCount > 0 && countOf(needCount, 'need'),
    moves.length > 0 && countOf(moves.length, 'move'),
  ]);

  // On a phone, the days stand one below another. Earlier days fold up, so that today is at the top.
  const canFold = useMedia().isXs && day < screen.today && lists.days.includes(screen.today);
  const [isUnfolded, setUnfolded] = useState(false);
  const isOpen = !canFold || isUnfolded;

  return (
    <section aria-label={name} data-date={day} className="rounded-card border bg-canvas">
      <div
        className={cn(
          'sticky top-title-bar z-10 flex flex-wrap items-center gap-x-3 gap-y-1 rounded-t-card bg-canvas px-3 py-2',
          isOpen ? 'border-b' : 'rounded-b-card',
        )}
      >
        <h2 className={cn('font-semibold', day === screen.today && 'text-accent-ink')}>
          {day === screen.today ? `Today, ${formatDay(day, 'MMM D')}` : name}
        </h2>
        {!isOpen && (
          <span className="text-xs text-ink-muted">
            {[...waiting, countOf(trips.length, 'trip')].join(', ')}
          </span>
        )}
        <div className="ml-auto flex items-center gap-1">
          {canFold && <FoldButton label={name} isOpen={isOpen} onClick={() => setUnfolded(!isUnfolded)} />}
          {isOpen && (
            <>
              <Btn
                size="xs"
                variant="ghost"
                icon="plus"
                onClick={() => openDialog({ kind: 'new-move', day })}
              >
                New Move
              </Btn>
              <Btn
                size="xs"
                variant="ghost"
                icon="plus"
                onClick={() => openDialog({ kind: 'new-trip', day })}
              >
                New Trip
              </Btn>
            </>
          )}
        </div>
      </div>

      <div hidden={!isOpen} className="grid grid-cols-1 gap-4 p-3 @xl:grid-cols-2">
        <Column
          title="To plan and place"
          summary={waiting.join(', ')}
          isEmpty={plans.length + moves.length === 0}
          emptyText="Nothing waits"
        >
          {moves.map((movement) => (
            <MoveItem key={movement.id} movement={movement} />
          ))}
          {plans.map((plan) => (
            <OnceNearView key={plan.id} height={NEEDS_HEIGHT + lists.needsOn(day, plan).length * NEED_HEIGHT}>
              <PlanNeeds plan={plan} day={day} />
            </OnceNearView>
          ))}
        </Column>

        <DropTarget
          drag={drag}
          offer={(cargo) => drops.onDay(cargo, day)}
          showsWhenReady
          aria-label={`Trips of ${name}`}
          className="rounded-control"
        >
          <Column
            title="Trips"
            summary={trips.length > 0 ? String(trips.length) : ''}
            isEmpty={trips.length === 0}
            emptyText="No trips yet"
          >
            {trips.map((trip) => (
              <TripItem key={trip.id} trip={trip} />
            ))}
          </Column>
        </DropTarget>
      </div>
    </section>
  );
});

const MoveItem = observer(function MoveItem({ movement }: { movement: Movement }) {
  const { drag } = useBoard();
  const dragId = `move-${movement.id}`;

  return (
    <NearView
      height={CARD_HEIGHT}
      placeholder={formatEquipmentLabel(movement.equipment)}
      isKept={drag.wasLastPickedUp(dragId)}
    >
      <MoveCard {...{ movement, dragId }} />
    </NearView>
  );
});

const TripItem = observer(function TripItem({ trip }: { trip: Trip }) {
  const { drag } = useBoard();
  const dragId = `trip-${trip.id}`;

  return (
    <NearView height={CARD_HEIGHT} placeholder={titleOf(trip)} isKept={drag.wasLastPickedUp(dragId)}>
      <TripCard {...{ trip, dragId }} />
    </NearView>
  );
});

const Column = observer(function Column({
  title,
  summary,
  isEmpty,
  emptyText,
  children,
}: {
  title: string;
  summary: string;
  isEmpty: boolean;
  emptyText: string;
  children: ReactNode;
}) {
  const { lists } = useBoard();

  return (
    <div className="grid min-w-0 grid-cols-1 content-start gap-1.5">
      <h3 className="flex justify-between gap-2 text-xs font-medium text-ink-muted">
        {title}
        <span className="tabular-nums">{summary}</span>
      </h3>
      {isEmpty &&
        (lists.isLoading ? (
          <LoadingRows count={2} />
        ) : (
          <p className="py-2 text-xs text-ink-muted">{emptyText}</p>
        ))}
      {children}
    </div>
  );
});
