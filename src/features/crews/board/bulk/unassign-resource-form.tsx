import { saveValues } from '@data/persistence/save-values';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { mayChangeHolder, VACANT } from '@records/crews/holder-change';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { requirementsOf } from '../changes/plan-requirements';
import { BulkDialog } from './bulk-dialog';

interface Props {
  plans: readonly CrewPlan[];
  onClose: () => void;
}

/** The places that somebody holds. A draft does not count: the place still belongs to somebody else. */
const filledOn = (plan: CrewPlan) => requirementsOf(plan).filter(({ isAssigned }) => isAssigned);

/** Names the person or machine that holds a place. A person has the same key in each of their classifications. */
const holderKeyOf = ({ crewType, resource, resourceId }: AssignableRequirement) =>
  `${crewType}/${resource?.resourceIdentifier ?? resourceId ?? ''}`;

/**
 * Takes a person or machine off all selected plans that have them. It offers everybody who is on these plans, also those who have
 * left or whom the branch lends.
 */
export const UnassignResourceForm = observer(function UnassignResourceForm({ plans, onClose }: Props) {
  const [holder, setHolder] = useState<Option<string> | null>(null);
  const heldOn = (plan: CrewPlan) => filledOn(plan).filter((each) => holderKeyOf(each) === holder?.value);

  const holding = plans.filter((plan) => heldOn(plan).length > 0);
  const options = uniqBy(plans.flatMap(filledOn), holderKeyOf).map((place): Option<string> => ({
    value: holderKeyOf(place),
    label: joinPresent([place.resource?.title, place.resource?.subTitle], ' | ') || 'Unnamed',
    description: place.resourceClassification?.name,
    group: place.crewType === 'labor' ? 'Labor' : 'Equipment',
  }));

  function* takeOff(plan: CrewPlan) {
    for (const requirement of heldOn(plan))
      if (yield* mayChangeHolder(requirement, null)) yield* saveValues(requirement, VACANT);
  }

  return (
    <BulkDialog
      title="Unassign Laborer or Equipment"
      selected={plans}
      plans={holding}
      missing={
        holder
          ? holding.length === 0 && `${holder.label} is on none of these plans`
          : 'Choose whom to take off'
      }
      subject={holder?.value}
      change={takeOff}
      onClose={onClose}
    >
      <Select<string>
        label="Laborer or equipment"
        options={sortBy(options, ({ group }) => group === 'Equipment', 'label')}
        value={holder?.value ?? null}
        selectedLabel={holder?.label}
        onChange={(key: string) => setHolder(options.find(({ value }) => value === key) ?? null)}
      />
    </BulkDialog>
  );
});
