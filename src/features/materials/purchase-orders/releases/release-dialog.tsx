import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { pickByDate } from '@lib/dates/compare-dates';
import { canWork } from '@lib/hauling/who-can-work';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import type { MaterialPurchaseOrderRelease } from '@records/purchase-orders/material-purchase-order-release';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { RELEASE_INCLUDES } from '../order-includes';
import { releaseName } from '../order-labels';

interface DraftProps {
  order: MaterialPurchaseOrder;
  /** The release to edit. A new release proposes the quantity of the latest one. */
  release?: MaterialPurchaseOrderRelease;
  startsApproved?: boolean;
}

class ReleaseDraft extends draftOf(
  'material-purchase-order-release',
  ['status', 'quantity', 'truckerId', 'externalReleaseNumber', 'tenderJobScheduleShiftId'],
  {
    from: ({ release }: DraftProps) => release,
    defaults: ({ order, startsApproved }: DraftProps) => ({
      status: startsApproved ? 'approved' : 'editing',
      quantity: pickByDate(order.releases, 'createdAt', 'latest')?.quantity ?? null,
    }),
  },
) {
  readonly isNew = !this.props.release;

  get isApproved(): boolean {
    return this.status === 'approved';
  }

  set isApproved(isApproved: boolean) {
    this.status = isApproved ? 'approved' : 'editing';
  }

  get isOnShift(): boolean {
    return !!this.tenderJobScheduleShiftId;
  }

  set isOnShift(isOnShift: boolean) {
    this.tenderJobScheduleShiftId = isOnShift ? this.props.release?.tenderJobScheduleShiftId : null;
  }

  readonly validations: Validations = validations(this, () => ({
    quantity: [validates.presence(), validates.number({ gt: 0 })],
  }));

  *save(): Flow {
    const { order } = this.props;
    const release =
      this.props.release ??
      this.use(Store).create('material-purchase-order-release', { purchaseOrder: order });
    this.externalReleaseNumber = this.externalReleaseNumber?.trim() || null;

    yield* saveValidValues(release, this.changesTo(release), { include: RELEASE_INCLUDES });
  }
}

/** Reads releases again, and returns those that no driver has used meanwhile. */
function* unredeemed(
  releases: readonly MaterialPurchaseOrderRelease[],
): Flow<MaterialPurchaseOrderRelease[]> {
  const [first] = releases;
  if (!first) return [];

  return yield* recheck(first, asShown(releases), {
    noun: 'release',
    load: (ids) => first.use(QueryAll).byIds('material-purchase-order-release', ids),
    whyNot: ({ status }) => status === 'redeemed' && status,
  });
}

interface Props extends DraftProps {
  /** Called after a release was saved or deleted. */
  afterSaveRelease: () => void;
  onClose: () => void;
}

/** Creates a release of an order, or edits one that has not been redeemed. */
export const ReleaseDialog = observer(function ReleaseDialog({ afterSaveRelease, onClose, ...props }: Props) {
  const { order, release } = props;
  const draft = useViewState(ReleaseDraft, props);

  function finish() {
    onClose();
    afterSaveRelease();
  }
  const form = useForm({ model: draft, afterSubmit: finish });
  const { isOnShift } = draft;

  return (
    <FormDialog
      form={form}
      title={release ? 'Edit Release' : 'New Release'}
      description={release && releaseName(release)}
      deletion={
        release && (
          <DeleteBtn model={release} label="Delete" size="base" recheck={unredeemed} afterDestroy={finish} />
        )
      }
      onClose={onClose}
    >
      <NumberInput {...form.field('quantity')} suffix={order.unitOfMeasure?.abbrLabel} takesFocus />
      <TruckerPicker
        {...form.field('truckerId')}
        branchId={order.brokerId}
        only={canWork}
        isClearable
        searchesServer
        isDisabled={isOnShift}
        hint={isOnShift && 'The trucker of its shift. Take the release off the shift to change it.'}
      />
      <TextInput {...form.field('externalReleaseNumber', { label: 'Release number' })} />
      <Checkbox {...form.field('isApproved', { label: 'Approved' })} />
      {release?.isAssignedToShift && (
        <Checkbox
          {...form.field('isOnShift', { label: 'On a shift' })}
          hint="Once it is off the shift, another truck can collect the material."
        />
      )}
    </FormDialog>
  );
});
