import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { Icon } from '@ui/icons/icon';
import type { InputProps } from '@ui/inputs/input-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { KeyResult, Objective, ObjectiveTree } from '../tree/objective-tree';

type Parent = Objective | KeyResult;

interface Props extends InputProps<Parent, Parent | null> {
  organization: Objective['organization'] | undefined;
  /** The objective whose parent is chosen. */
  objective: Objective | undefined;
  tree: ObjectiveTree;
}

const referenceTo = ({ id, modelName }: Parent) => `${id}|${modelName}`;

/** Chooses the parent of an objective: another objective or key result of the organization that is not beneath this one. */
export const ParentSelect = observer(function ParentSelect({
  value,
  onChange,
  organization,
  objective,
  tree,
  ...props
}: Props) {
  const store = useService(Store);
  const ownBranch = new Set<Parent>(objective ? tree.branchOf(objective) : []);

  const objectives = store
    .peekAll('objective')
    .filter((each) => !each.isNew && !each.isTemplate && each.organization === organization);
  const parents: Parent[] = [...objectives, ...objectives.flatMap(({ keyResults }) => keyResults)].filter(
    (each) => !each.isNew && !ownBranch.has(each),
  );

  return (
    <Select<string>
      {...props}
      isClearable
      blankLabel="Select Trophy or Win"
      value={value ? referenceTo(value) : null}
      selectedLabel={value?.label}
      options={parents.map((parent) => ({
        value: referenceTo(parent),
        label: parent.label,
        leading: <Icon name={parent.isA('objective') ? 'trophy' : 'flag'} />,
      }))}
      onChange={(reference) => onChange(parents.find((each) => referenceTo(each) === reference) ?? null)}
    />
  );
});
