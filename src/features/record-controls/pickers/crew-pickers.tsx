import { useService } from '@core/services/use-service';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';
import { type InBranch, useBranchId } from './use-branch-id';

/** Chooses equipment of a branch and its customers, or of a single `owner` such as "Customer|1". */
export const EquipmentPicker = observer(function EquipmentPicker(
  props: PickerProps<'equipment-for-selection'> &
    InBranch & {
      owner?: string;
      /** Groups the equipment by classification. */
      isGrouped?: boolean;
    },
) {
  const loader = useService(EquipmentLoader);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="equipment-for-selection"
      from={props.owner ? loader.forOwner(props.owner) : loader.forBranch(branchId)}
      labelOf="label"
      // Names the customer, because two customers may give their machines the same number.
      descriptionOf={({ classificationName, organization }) =>
        joinPresent([classificationName, !props.owner && organization?.companyName], ' · ')
      }
      groupOf={props.isGrouped ? 'classificationName' : undefined}
      whenNone="No equipment yet. It is added under Equipment."
    />
  );
});

/** Chooses people by user id. A person who is a laborer in several classifications is offered once. */
export const LaborerUserPicker = observer(function LaborerUserPicker(
  props: InputProps<readonly string[], string[]> & { customerId: Maybe<string> },
) {
  const laborers = useService(LaborerLoader).forCustomer(props.customerId);

  const options = uniqBy(laborers.value, 'userId').flatMap(({ userId, label, classificationName }) =>
    userId ? { value: userId, label, description: classificationName } : [],
  );

  return (
    <MultiSelect<string>
      {...props}
      emptyText={laborers.value?.length === 0 ? 'No laborers yet. They are added under Laborers.' : undefined}
      {...loadingProps(laborers)}
      options={options}
    />
  );
});
