import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  inboundValues,
  type Movement,
  outboundValues,
  type PlanNeed,
} from './equipment-movement-requirement-form';
import { MovementDialog } from './movement-dialog';
import { NoteDialog } from './note-dialog';
import { canDelete, undispatched } from './undispatched';

const WAYS = {
  inbound: { title: 'Inbound', valuesFor: inboundValues },
  outbound: { title: 'Outbound', valuesFor: outboundValues },
};

const PARTS = [
  'equipment',
  'origin',
  'destination',
  'customer-explicit',
  'inbound-requirement',
  'outbound-requirement',
  'stop-requirements.stop.trip.job-production-plan',
];
const INCLUDES = Object.keys(WAYS).flatMap((way) =>
  PARTS.map((part) => `${way}-movement-requirement.${part}`),
);

interface Props {
  requirement: PlanNeed;
  branchId: string;
}

/** Shows the movements that bring a plan's machine and take it away. */
export const RequirementMovements = observer(function RequirementMovements(props: Props) {
  const { requirement } = props;

  const loading = useComputedTask(requirement.id, function* () {
    yield* requirement.reload({ include: INCLUDES });
    return true;
  });

  return (
    <Card shouldAnimate={false} className="mt-4">
      <Loaded from={loading}>
        {() => (
          <List size="sm" aria-label="Equipment moves">
            <MovementItem {...props} way="inbound" />
            <MovementItem {...props} way="outbound" />
          </List>
        )}
      </Loaded>
    </Card>
  );
});

const MovementItem = observer(function MovementItem({
  requirement,
  branchId,
  way,
}: Props & { way: keyof typeof WAYS }) {
  const { branchTimeZoneId: timeZone } = useService(NavHierarchy);
  const formatDateTime = useFormatDateTime();
  const [editing, setEditing] = useState<'movement' | 'note' | null>(null);

  const { title, valuesFor } = WAYS[way];
  const linked = requirement[`${way}MovementRequirement`];
  const movement = linked && !linked.isNew ? linked : undefined;
  const time = (at: Movement['originAtMin']) => formatDateTime(at, 'ddd LT', { timeZone, asEntered: true });
  const close = () => setEditing(null);

  return (
    <>
      {movement ? (
        <ListItem
          title={`${title}: ${movement.origin?.name ?? 'Not set'} to ${movement.destination?.name ?? 'Not set'}`}
          subtitle={
            <Facts
              of={[`${time(movement.originAtMin)} to ${time(movement.destinationAtMax)}`, movement.note]}
            />
          }
          aside={
            <>
              {movement.equipmentId !== requirement.resourceId && <Badge tone="yellow">Other machine</Badge>}
              {movement.isPlaced && <Badge variant="outline">On a trip</Badge>}
            </>
          }
          actions={
            <>
              <Btn variant="ghost" aria-label={`Note of the ${way} move`} onClick={() => setEditing('note')}>
                Note
              </Btn>
              <Btn
                variant="ghost"
                icon="edit"
                aria-label={`Edit the ${way} move`}
                tooltip="Edit"
                onClick={() => setEditing('movement')}
              />
              <DeleteBtn model={movement} isDisabled={!canDelete(movement)} recheck={undispatched} />
            </>
          }
        />
      ) : (
        <ListItem
          title={`No ${way} move`}
          actions={
            <Btn icon="plus" onClick={() => setEditing('movement')}>
              Add {title} Move
            </Btn>
          }
        />
      )}

      {editing === 'movement' && (
        <MovementDialog
          brokerId={branchId}
          movement={movement}
          initial={valuesFor(requirement)}
          onClose={close}
        />
      )}
      {editing === 'note' && movement && <NoteDialog model={movement} onClose={close} />}
    </>
  );
});
