import { useService } from '@core/services/use-service';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { ServerErrors } from '@ui/errors/server-errors';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { CrewRow } from '../rows/row-rules';

interface Props {
  /** The plans whose customers' people and machines are offered, with those that the branch lends. */
  plans: readonly CrewPlan[];
  value: CrewRow | null;
  onChange: (resource: CrewRow | null) => void;
}

const keyOf = ({ crewType, id }: CrewRow) => `${crewType}/${id}`;

/** Chooses a machine, or a person in one of their classifications. */
export const ResourceSelect = observer(function ResourceSelect({ plans, value, onChange }: Props) {
  const [laborers, equipment] = [useService(LaborerLoader), useService(EquipmentLoader)];
  const { branchId } = useService(NavHierarchy);
  const lists = [
    ...uniq(compact(plans.map(({ customerId }) => customerId))).flatMap((id) => [
      laborers.forCustomer(id),
      equipment.forOwner(`Customer|${id}`),
    ]),
    laborers.forBranch(branchId),
    equipment.forOwner(branchId && `Broker|${branchId}`),
  ];
  const resources = lists.flatMap((list): readonly CrewRow[] => list.value ?? []);
  const failed = lists.find(({ errors }) => errors.length > 0);

  return (
    <>
      <Select<string>
        label="Laborer or equipment"
        isLoading={lists.some(({ isLoading }) => isLoading)}
        options={resources.map((each) => ({
          value: keyOf(each),
          label: each.label,
          description: each.classificationName ?? undefined,
          group: each.crewType === 'labor' ? 'Labor' : 'Equipment',
        }))}
        value={value && keyOf(value)}
        onChange={(key: string) => onChange(resources.find((each) => keyOf(each) === key) ?? null)}
      />
      <ServerErrors errors={failed?.errors} onRetry={failed?.retry} />
    </>
  );
});
