import { useViewState } from '@core/views/use-view-state';
import { InboundMovementsDialog } from '@features/plan-crew/movements/inbound-movements-dialog';
import { capitalize } from '@lib/text/casing';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AddRequirements } from './add-requirements';
import { CostClassificationSelect } from './cost-classification-select';
import type { CrewProps } from './crew-choices';
import { CrewSection } from './crew-section';
import { RequirementRow } from './requirement-row';

export const CrewRequirements = observer(function CrewRequirements(props: CrewProps) {
  const section = useViewState(CrewSection, props);
  const [isAdding, setIsAdding] = useState(false);
  const [isMovingIn, setIsMovingIn] = useState(false);

  const { requirements, selectedRequirements: selected, isBulkSelecting, availability } = section;
  const title = capitalize(props.resourceType);
  const assignedCount = requirements.filter(({ isAssigned }) => isAssigned).length;

  function startAdding() {
    // The form may have been open for hours, and a colleague has added a new person or machine since.
    section.resources.retry();
    setIsAdding(true);
  }

  const branchId = props.plan.customer?.brokerId;
  const toMoveIn = requirements
    .filter((each) => each.crewType === 'equipment')
    .filter((each) => section.selection.has(each) && each.isAssigned && !each.inboundMovementRequirementId);

  return (
    <Card
      title={title}
      subtitle={requirements.length > 0 && `${assignedCount} of ${requirements.length} assigned`}
      shouldAnimate={false}
      actions={
        <>
          {requirements.length > 0 && (
            <Btn variant="ghost" size="sm" onClick={() => section.setBulkSelecting(!isBulkSelecting)}>
              {isBulkSelecting ? 'Done' : 'Select'}
            </Btn>
          )}
          <Btn size="sm" icon="plus" onClick={startAdding}>
            Add {title}
          </Btn>
        </>
      }
    >
      {isBulkSelecting && (
        <CardBody className="flex flex-wrap items-start gap-3 bg-sunken/60 py-3">
          <p className="grow basis-48">
            <span className="font-medium">{selected.length} selected</span>
            <span className="block text-xs text-ink-muted">Shift-click selects a whole classification.</span>
          </p>
          {props.plan.projectId && (
            <CostClassificationSelect
              choices={section}
              label="Cost classification of the selected"
              isLabelHidden
              size="sm"
              blankLabel="Set cost classification"
              value={null}
              isDisabled={selected.length === 0 || section.setCostClassificationTask.isRunning}
              onChange={section.setCostClassificationTask.start}
            />
          )}
          {props.resourceType === 'equipment' && (
            <Btn size="sm" isDisabled={toMoveIn.length === 0} onClick={() => setIsMovingIn(true)}>
              Move In
            </Btn>
          )}
          <Btn
            size="sm"
            icon="trash-alt"
            isDisabled={selected.length === 0}
            isPending={section.deleteTask.isRunning}
            onClick={() => section.askToDeleteTask.start(selected)}
          >
            Delete Selected
          </Btn>
        </CardBody>
      )}

      <LoadedList
        aria-label={`${title} requirements`}
        from={section.loaded}
        items={requirements}
        empty={{
          title: `No ${props.resourceType} yet`,
          description: "Add some, or copy another plan's crew.",
        }}
      >
        {(requirement) => (
          <RequirementRow
            section={section}
            requirement={requirement}
            onDelete={() => section.askToDeleteTask.start([requirement])}
          />
        )}
      </LoadedList>

      <FailedPart heading="Other bookings could not be checked" from={availability} className="m-gutter" />

      {isAdding && <AddRequirements section={section} onClose={() => setIsAdding(false)} />}
      {isMovingIn && branchId && (
        <InboundMovementsDialog
          branchId={branchId}
          requirements={toMoveIn}
          onClose={() => setIsMovingIn(false)}
        />
      )}
    </Card>
  );
});
