import { useService } from '@core/services/use-service';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { ModeBar } from '@ui/page/mode-bar';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useCrewBoard } from '../board-context';
import { AssignResourceForm } from './assign-resource-form';
import { ATTRIBUTES, RELATIONSHIPS } from './bulk-attributes';
import { ImportCrew } from './import-crew';
import { RequirementsByCustomer } from './requirements-by-customer';
import { ScheduleChanges } from './schedule-changes';
import { SetAttributeForm } from './set-attribute-form';
import { StatusChange } from './status-change';
import { UnassignResourceForm } from './unassign-resource-form';

const ACTIONS = [
  { value: 'assignResource', label: 'Assign laborer or equipment…' },
  { value: 'unassignResource', label: 'Unassign laborer or equipment…' },
  { value: 'importCrew', label: 'Import a crew…' },
  { value: 'setAttribute', label: 'Set start time, color…' },
  { value: 'setAttribute(Relationship)', label: 'Set planner, business unit…' },
  { value: 'seeScheduleChanges', label: 'See schedule changes' },
  { value: 'statusChange', label: 'Change status…' },
] as const;

type BulkAction = (typeof ACTIONS)[number]['value'];

/** The actions for the selected plans. */
export const SelectionBar = observer(function SelectionBar() {
  const { selection } = useCrewBoard();
  const flashMessages = useService(FlashMessages);
  const [action, setAction] = useState<BulkAction | null>(null);
  const { plans } = selection;

  function choose(chosen: BulkAction) {
    if (chosen === 'importCrew' && uniq(plans.map(({ customerId }) => customerId)).length > 1)
      flashMessages.warning('Select Plans from a single customer to perform bulk import crew action.');
    else setAction(chosen);
  }

  return (
    <ModeBar label="Selected plans" onDone={selection.toggleSelecting}>
      <p className="font-medium">{countOf(plans.length, 'plan')} selected</p>
      <Select<BulkAction>
        label="Action"
        isLabelHidden
        className="w-64"
        blankLabel="Choose an action"
        isDisabled={plans.length === 0}
        options={ACTIONS}
        value={null}
        onChange={choose}
      />
      <RequirementsByCustomer plans={plans} />
      {action && <BulkActionDialog {...{ action, plans }} onClose={() => setAction(null)} />}
    </ModeBar>
  );
});

function BulkActionDialog(props: {
  action: BulkAction;
  plans: ReturnType<typeof useCrewBoard>['selection']['plans'];
  onClose: () => void;
}) {
  const { action, ...rest } = props;

  if (action === 'assignResource') return <AssignResourceForm {...rest} />;
  if (action === 'unassignResource') return <UnassignResourceForm {...rest} />;
  if (action === 'importCrew') return <ImportCrew {...rest} />;
  if (action === 'seeScheduleChanges') return <ScheduleChanges {...rest} />;
  if (action === 'statusChange') return <StatusChange {...rest} />;

  return action === 'setAttribute' ? (
    <SetAttributeForm title="Set an Attribute" attributes={ATTRIBUTES} {...rest} />
  ) : (
    <SetAttributeForm title="Set the People in Charge" attributes={RELATIONSHIPS} {...rest} />
  );
}
