import { derived } from '@core/reactive/derived';
import { AssigneeSelect } from '@features/crews/schedules/assignee-select';
import { joinPresent } from '@lib/text/join';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { DropTarget } from '@ui/drag/drop-target';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';
import type { Assignments } from './assignments';

interface Props {
  requirement: AssignableRequirement;
  assignments: Assignments;
}

/** A requirement on a plan. The user drops a person on it, or drags it to a person. A click offers the same people as a list. */
export const RequirementSlot = observer(function RequirementSlot({ requirement, assignments }: Props) {
  const formatInPlace = useFormatInPlace();
  const { drag } = assignments;
  const { isAssigned, resource } = requirement;
  const classification = requirement.resourceClassification?.name ?? 'Unclassified';
  const name = joinPresent([classification, requirement.jobProductionPlan?.label], ' on ');
  const clashes = derived(() => assignments.clashesOf(requirement).join(', '));

  const slot = (
    <PopoverPanel
      aria-label={name}
      className="w-64"
      trigger={
        <Button
          aria-label={joinPresent(
            [`${name}: ${isAssigned ? (resource?.nickname ?? 'assigned') : 'open'}`, clashes],
            ', ',
          )}
          className="w-full min-w-0 cursor-pointer px-2.5 py-1.5 text-left touch:min-h-11"
        >
          <span className="block truncate text-xs text-ink-muted">{classification}</span>
          <span className={cn('block truncate', isAssigned ? 'font-medium' : 'text-tone-ink')}>
            {isAssigned ? resource?.nickname : 'Open'}
          </span>
          {clashes && <span className="block text-xs wrap-break-word text-tone-ink">{clashes}</span>}
        </Button>
      }
    >
      {(close) => (
        <div className="grid gap-2">
          <AssigneeSelect requirement={requirement} />
          <p className="text-xs text-ink-muted">
            {formatInPlace(requirement.startAtEffective, 'ddd, MMM D, LT', zoneOf(requirement))}
          </p>
          <Btn
            size="sm"
            onClick={() => {
              close();
              assignments.editedRequirement = requirement;
            }}
          >
            Edit Details…
          </Btn>
        </div>
      )}
    </PopoverPanel>
  );

  return (
    <DropTarget
      drag={drag}
      offer={(cargo) => assignments.dropsOnRequirement(cargo, requirement)}
      showsWhenReady
      data-tone={clashes ? 'red' : 'yellow'}
      className={cn(
        'min-w-0 rounded-control border',
        isAssigned && !clashes ? 'bg-surface' : 'border-tone-line bg-tone-soft',
        !isAssigned && 'border-dashed',
      )}
    >
      {isAssigned ? (
        slot
      ) : (
        <Draggable
          drag={drag}
          dragId={`requirement-${requirement.clientId}`}
          cargo={() => ({ requirement })}
          className="flex items-center"
        >
          <div className="min-w-0 grow">{slot}</div>
          <DragHandle label={name} />
        </Draggable>
      )}
    </DropTarget>
  );
});
