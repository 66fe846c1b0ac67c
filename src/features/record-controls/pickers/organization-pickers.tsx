import { useService } from '@core/services/use-service';
import { whyUnable } from '@lib/hauling/who-can-work';
import { BranchOptions } from '@records/option-lists/branch-options';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { DeveloperOptions } from '@records/option-lists/developer-options';
import { TruckerOptions } from '@records/option-lists/trucker-options';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';
import { type InBranch, useBranchId } from './use-branch-id';

interface Controlled {
  /** Offers only the companies that the branch runs itself. */
  isBranchControlled?: boolean;
}

export const BranchPicker = observer(function BranchPicker(props: PickerProps<'membership-options.broker'>) {
  const options = useService(BranchOptions);

  return (
    <RecordPicker {...props} model="membership-options.broker" from={options.active} labelOf="companyName" />
  );
});

/** For new work, pass `only={canWork}`. Reports of past work also need the customers that have left. */
export const CustomerPicker = observer(function CustomerPicker(
  props: PickerProps<'customer-options-service.customer'> & InBranch & Controlled,
) {
  const options = useService(CustomerOptions);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="customer-options-service.customer"
      from={props.isBranchControlled ? options.controlledByBranch(branchId) : options.forBranch(branchId)}
      labelOf="companyName"
      descriptionOf={whyUnable}
      whenNone={branchId ? 'No customers yet. The branch adds them under Customers.' : undefined}
    />
  );
});

/** For new work, pass `only={canWork}`. Reports of past work also need the truckers that have left. */
export const TruckerPicker = observer(function TruckerPicker(
  props: PickerProps<'trucker-options-service.trucker'> &
    InBranch &
    Controlled & {
      searchesServer?: boolean;
      /** How many milliseconds the user must pause in typing before the server is asked. */
      searchPause?: number;
    },
) {
  const options = useService(TruckerOptions);
  const branchId = useBranchId(props);
  const search = {
    query: (q: string) => options.search({ broker: branchId, q }),
    pause: props.searchPause ?? 1000,
  };

  return (
    <RecordPicker
      {...props}
      model="trucker-options-service.trucker"
      from={props.isBranchControlled ? options.controlledByBranch(branchId) : options.forBranch(branchId)}
      labelOf="companyName"
      descriptionOf={whyUnable}
      whenNone={branchId ? 'No truckers yet. The branch adds them under Truckers.' : undefined}
      search={props.searchesServer ? search : undefined}
    />
  );
});

export const DeveloperPicker = observer(function DeveloperPicker(props: PickerProps<'developer'> & InBranch) {
  const options = useService(DeveloperOptions);
  const branchId = useBranchId(props);

  return <RecordPicker {...props} model="developer" from={options.forBranch(branchId)} labelOf="name" />;
});

export const BusinessUnitPicker = observer(function BusinessUnitPicker(
  props: PickerProps<'business-unit'> & InBranch,
) {
  const options = useService(BusinessUnitOptions);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="business-unit"
      from={options.forBranch(branchId)}
      labelOf={(unit) => unit.displayName.trim()}
    />
  );
});
