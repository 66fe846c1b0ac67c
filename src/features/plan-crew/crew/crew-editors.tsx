import { switchRow } from '@features/plans/editor/attribute-rows';
import type { Plan, PlanEditor, PlanEditorProps } from '@features/plans/editor/plan-editor';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { ApplyTemplate } from './copying/apply-template';
import { ManagesCrew } from './manages-crew';
import { CrewRequirements } from './requirements/crew-requirements';

const when = (plan: Plan) => plan.isManagingCrewRequirements;

const CrewStartOffset = observer(function CrewStartOffset({ plan }: PlanEditorProps) {
  const field = useAutosaveField(plan, 'defaultCrewRequirementStartAtOffsetMinutes', {
    label: 'Crew start offset',
    // If the offset changes, the server changes the start of each requirement.
    query: { include: 'labor-requirements,equipment-requirements' },
  });

  return (
    <NumberInput
      {...field}
      suffix="min"
      hint="From the job site's start. Negative is earlier."
      allowsNegative
    />
  );
});

export const crewEditors: PlanEditor[] = [
  { Editor: ManagesCrew, card: 'Crew', keywords: ['manage the crew and equipment'] },
  switchRow('Crew', 'isNotifyingCrew', { label: 'Notify the crew', when }),
  { Editor: CrewStartOffset, card: 'Crew', keywords: ['crew start offset'], when },
  {
    Editor: ({ plan }) => <CrewRequirements plan={plan} resourceType="labor" />,
    keywords: ['labor requirements', 'laborers', 'craft class', 'credentials'],
    when,
  },
  {
    Editor: ({ plan }) => <CrewRequirements plan={plan} resourceType="equipment" />,
    keywords: ['equipment requirements', 'operator', 'mobilization'],
    when,
  },
  { Editor: ApplyTemplate, keywords: ['copy crew', 'previous crew', 'template'], when },
];
