/*
 * Two boards to try dragging on: plans that are moved or copied between four days, and trailers
 * that are assigned to shifts in a long scrolling list. Each board keeps one Drag, which its
 * items, targets and layer share. A target's offer turns the carried item into possible drops, and
 * the perform of the chosen one updates React state, which draws the board again.
 */
import { useState } from 'react';
import { Specimen } from '../gallery/specimen';
import { NearView } from '../scrolling/near-view';
import { Drag } from './drag';
import { DragLayer } from './drag-layer';
import { Draggable, DragHandle } from './draggable';
import type { Drop } from './drop';
import { DropTarget } from './drop-target';

const CARD = 'flex items-center justify-between gap-2 rounded-control border bg-surface p-2 touch:min-h-11';

interface Plan {
  id: number;
  name: string;
  day: string;
}

const PLANS: readonly Plan[] = [
  { id: 1, name: 'Elm Court', day: 'Friday' },
  { id: 2, name: 'Oak Lane', day: 'Friday' },
  { id: 3, name: 'Route 47', day: 'Saturday' },
];

export function MovingAndCopying() {
  // The initializer runs once, so all renders share the same Drag. A new one per render would lose
  // the cargo and the registered targets.
  const [drag] = useState(() => new Drag<Plan>(({ name }) => name));
  const [plans, setPlans] = useState(PLANS);

  // A drop without perform shows its label but changes nothing. It still makes the day a target,
  // since only an empty list is passed over. The drop without a shortcut is chosen by default, so
  // copying has to be asked for by its key.
  function dropsOn(day: string, plan: Plan): Drop[] {
    if (day === 'Sunday') return [{ label: 'The plant is closed on Sunday' }];

    // Keeps the plan's id, by which the focus finds the card again, and its place in the array:
    // Elm Court moved to Saturday is drawn before Route 47.
    const move = () => setPlans(plans.map((other) => (other.id === plan.id ? { ...plan, day } : other)));
    // Plans are never removed, so the length plus one is a free id: the first copy gets 4.
    const copy = () => setPlans([...plans, { id: plans.length + 1, name: `${plan.name} (copy)`, day }]);

    return [
      plan.day === day ? { label: `Stays on ${day}` } : { label: `Move to ${day}`, perform: move },
      { label: `Copy to ${day}`, perform: copy, shortcut: { icon: 'copy', key: 'c' } },
    ];
  }

  return (
    <Specimen
      title="Drag a card, hold a finger on it, or press its grip"
      layout="bare"
      className="sm:grid-cols-4"
    >
      {['Friday', 'Saturday', 'Sunday', 'Monday'].map((day) => (
        <DropTarget
          key={day}
          as="section"
          aria-label={day}
          drag={drag}
          offer={(plan) => dropsOn(day, plan)}
          className="flex min-h-36 flex-col gap-1 rounded-card border bg-sunken p-2"
        >
          <h3 className="mb-1 font-medium">{day}</h3>
          {plans
            .filter((plan) => plan.day === day)
            .map((plan) => (
              <Draggable
                key={plan.id}
                drag={drag}
                dragId={`plan-${plan.id}`}
                cargo={() => plan}
                className={CARD}
              >
                {plan.name}
                <DragHandle label={plan.name} />
              </Draggable>
            ))}
        </DropTarget>
      ))}
      <DragLayer drag={drag} />
    </Specimen>
  );
}

const TRAILERS = ['End Dump', 'Flatbed', 'Lowboy'];
/**
 * The three trailers take turns, so Shift 1 and Shift 4 both need an End Dump, and each trailer
 * fits 100 shifts.
 */
const SHIFTS = Array.from({ length: 300 }, (_, index) => ({
  name: `Shift ${index + 1}`,
  needs: TRAILERS[index % TRAILERS.length],
}));

export function AssigningInALongList() {
  const [drag] = useState(() => new Drag<string>((trailer) => trailer));
  const [assigned, setAssigned] = useState<readonly string[]>([]);

  return (
    <Specimen title="Only some of 300 shifts take it, and only those near the view are drawn" layout="stack">
      <div className="flex flex-wrap gap-2">
        {TRAILERS.map((trailer) => (
          <Draggable key={trailer} drag={drag} dragId={trailer} cargo={() => trailer} className={CARD}>
            {trailer}
            <DragHandle label={trailer} />
          </Draggable>
        ))}
      </div>

      <ul aria-label="Shifts" className="grid max-h-80 gap-1 overflow-y-auto">
        {SHIFTS.map(({ name, needs }) => (
          <NearView key={name} as="li" height={38} placeholder={name}>
            <DropTarget
              drag={drag}
              offer={(trailer) =>
                trailer === needs
                  ? [{ label: `Assign to ${name}`, perform: () => setAssigned([...assigned, name]) }]
                  : []
              }
              showsWhenReady
              className={CARD}
            >
              {name}
              <span className="text-ink-muted">{`${assigned.includes(name) ? 'Has its' : 'Needs:'} ${needs ?? ''}`}</span>
            </DropTarget>
          </NearView>
        ))}
      </ul>
      <DragLayer drag={drag} />
    </Specimen>
  );
}
