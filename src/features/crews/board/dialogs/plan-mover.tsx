import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { canWork } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { DayCalendar } from '@ui/dates/day-calendar';
import { Dialog } from '@ui/overlays/dialog';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useCrewBoard } from '../board-context';
import { type BoardRow, type CrewRow, isCrewRow } from '../rows/row-rules';
import { ChangeSetBuilder } from './change-set-builder';

interface Props {
  plan: CrewPlan;
  row: Maybe<BoardRow>;
  onClose: () => void;
}

/** Moves a plan by a form instead of dragging: to another day, or to another person or machine of the same classification. */
export const PlanMover = observer(function PlanMover({ plan, row, onClose }: Props) {
  const { objects, isDraftMode } = useCrewBoard();
  const object = objects.of(plan);
  const context = isCrewRow(row) ? row : null;

  const [startOn, setStartOn] = useState<Day | null>(plan.startOn ?? null);
  const [crew, setCrew] = useState(context);
  const [showConfirmButton, setShowConfirmButton] = useState(false);
  const [isMovingProject, setIsMovingProject] = useState(false);

  const canMove = !!startOn && (startOn !== plan.startOn || crew !== context);

  function move() {
    if (!startOn) return;

    object.move.moveJobTask.start(startOn, crew, isDraftMode, context);
    onClose();
  }

  return (
    <Dialog
      title={`Move ${plan.label}`}
      description={isMovingProject ? 'With all of its project' : formatDay(plan.startOn, 'dddd, MMM D')}
      onClose={onClose}
      actions={
        !isMovingProject && (
          <Btn
            variant="primary"
            isDisabled={!canMove}
            onClick={
              plan.status === 'approved' && !showConfirmButton ? () => setShowConfirmButton(true) : move
            }
          >
            {showConfirmButton ? 'Move Approved Plan' : 'Move'}
          </Btn>
        )
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <div className="flex flex-wrap gap-6">
          <DayCalendar label="Day" takesFocus value={startOn} onChange={setStartOn} />
          <div className="grid min-w-48 flex-1 grid-cols-1 content-start gap-3">
            {context && crew && !isMovingProject && (
              <CrewSelect {...{ plan, context, crew }} onChange={setCrew} />
            )}
            {plan.projectId && (
              <Btn onClick={() => setIsMovingProject(!isMovingProject)}>
                {isMovingProject ? 'Move Only This Plan' : 'Move the Whole Project…'}
              </Btn>
            )}
          </div>
        </div>
        {showConfirmButton && (
          <AlertBox tone="yellow" role="alert">
            This plan is approved. Its trucker shifts and its crew move along.
          </AlertBox>
        )}
        {isMovingProject && startOn && <ChangeSetBuilder {...{ plan, startOn }} />}
      </div>
    </Dialog>
  );
});

const CrewSelect = observer(function CrewSelect(props: {
  plan: CrewPlan;
  context: CrewRow;
  crew: CrewRow;
  onChange: (crew: CrewRow) => void;
}) {
  const { plan, context, crew, onChange } = props;
  const { objects, rows } = useCrewBoard();

  const object = objects.of(plan);
  const requirement = object.requirementOf(context);
  if (!requirement) return null;

  // Only people and machines that have a row, because their card may have to ask something.
  const options = rows.crews.filter(
    (each) =>
      each.classificationId === requirement.classificationId &&
      canWork(each) &&
      // Leaves out people who fill another requirement on this plan.
      (each === context || !object.requirementOf(each)),
  );

  return (
    <Select<string>
      label={requirement.resourceClassification?.name ?? 'Crew'}
      options={idOptions(options, 'label')}
      value={crew.id}
      onChange={(id: string) => onChange(options.find((option) => option.id === id) ?? context)}
    />
  );
});
