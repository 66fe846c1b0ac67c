import { saveValues } from '@data/persistence/save-values';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { mayChangeHolder } from '@records/crews/holder-change';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { requirementsOf } from '../changes/plan-requirements';
import { type CrewRow, isHeldBy } from '../rows/row-rules';
import { BulkDialog } from './bulk-dialog';
import { ResourceSelect } from './resource-select';

interface Props {
  plans: readonly CrewPlan[];
  onClose: () => void;
}

/** The plan's places that this person or machine holds. A draft does not count: the place still belongs to somebody else. */
const heldBy = (plan: CrewPlan, resource: CrewRow | null) =>
  resource ? requirementsOf(plan).filter((each) => isHeldBy(each, resource)) : [];

/** Takes a person or machine off all selected plans that have them. */
export const UnassignResourceForm = observer(function UnassignResourceForm({ plans, onClose }: Props) {
  const [resource, setResource] = useState<CrewRow | null>(null);
  const holding = plans.filter((plan) => heldBy(plan, resource).length > 0);

  function* takeOff(plan: CrewPlan) {
    for (const requirement of heldBy(plan, resource))
      if (yield* mayChangeHolder(requirement, null)) yield* saveValues(requirement, { resourceId: null });
  }

  return (
    <BulkDialog
      title="Unassign Laborer or Equipment"
      selected={plans}
      plans={holding}
      missing={
        resource
          ? holding.length === 0 && `${resource.nickname ?? 'This resource'} is on none of these plans`
          : 'Choose whom to take off'
      }
      change={takeOff}
      onClose={onClose}
    >
      <ResourceSelect plans={plans} value={resource} onChange={setResource} />
    </BulkDialog>
  );
});
