import { useService } from '@core/services/use-service';
import { isListed } from '@data/loading/record-list';
import { trySave } from '@data/persistence/try-save';
import { Clock } from '@platform/clock/clock';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { MaterialMixDesign } from '@records/materials/material-mix-design';
import type { MaterialType } from '@records/materials/material-type';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MixComponents } from './mix-components';
import { MixDesignForm } from './mix-design-form';

/** The meta values that `MixDesigns` needs. Load the designs with them. */
export const MIX_DESIGN_META = { 'material-mix-designs': 'material_sites,can_delete' };

interface Props {
  /** The material type. Load it with its mix designs and `MIX_DESIGN_META`. */
  materialType: MaterialType;
  canEdit: boolean;
}

/** Lists the mix designs of a material type. Each can be edited in place. */
export const MixDesigns = observer(function MixDesigns({ materialType, canEdit }: Props) {
  const [isAdding, setAdding] = useState(false);
  const designs = materialType.materialMixDesigns.filter(isListed);

  return (
    <div className="grid grid-cols-1 gap-4">
      {designs.length === 0 && (
        <EmptyState
          icon="material-type"
          title="No mix designs yet"
          description="A mix design says what this material is made of."
          isCompact={isAdding}
        />
      )}
      {designs.map((design) => (
        <MixDesignCard key={design.id} {...{ design, materialType, canEdit }} />
      ))}

      {isAdding && <MixDesignForm materialType={materialType} onDone={() => setAdding(false)} />}

      {canEdit && !isAdding && (
        <Btn icon="plus" className="justify-self-start" onClick={() => setAdding(true)}>
          New Mix Design
        </Btn>
      )}
    </div>
  );
});

const MixDesignCard = observer(function MixDesignCard({
  design,
  materialType,
  canEdit,
}: Props & { design: MaterialMixDesign }) {
  const clock = useService(Clock);
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const [isEditing, setEditing] = useState(false);
  const [shownAt] = useState(() => clock.now());

  if (isEditing) return <MixDesignForm {...{ design, materialType }} onDone={() => setEditing(false)} />;

  const { startAt, endAt, materialSiteIds } = design;
  const hasEnded = !!endAt && endAt <= clock.now();
  const facts = [
    design.meta.material_sites?.map(({ name }) => name).join(', '),
    startAt && `From ${formatWhen(startAt, { timeZone, isDayOnly: true })}`,
    endAt && `Until ${formatWhen(endAt, { timeZone, isDayOnly: true })}`,
  ];

  return (
    <Card
      title={design.description || 'Mix design'}
      subtitle={<Facts of={facts} />}
      actions={hasEnded && <Badge>Archived</Badge>}
    >
      <CardBody>
        <MixComponents design={design} match={{ asOf: shownAt, materialSiteIds }} />
      </CardBody>

      {canEdit && (
        <CardBody className="flex flex-wrap justify-end gap-2">
          {design.meta.can_delete && <DeleteBtn model={design} size="sm" />}
          {!hasEnded && (
            <ClickTaskButton size="sm" onClick={() => trySave(design, { endAt: clock.now() })}>
              Archive
            </ClickTaskButton>
          )}
          <Btn size="sm" icon="edit" onClick={() => setEditing(true)}>
            Edit
          </Btn>
        </CardBody>
      )}
    </Card>
  );
});
