import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveAction } from '@data/persistence/save-action';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { MaterialPurchaseOrderRelease } from '@records/purchase-orders/material-purchase-order-release';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { amountOf, releaseName } from '../order-labels';

interface Props {
  release: MaterialPurchaseOrderRelease;
}

/** Shows a release with its next step: approval, or redemption if its order manages that. */
export const ReleaseItem = observer(function ReleaseItem({
  release,
  showsMaterial,
  onEdit,
}: Props & {
  showsMaterial?: boolean;
  /** Called when the user wants to edit the release. A redeemed release has no such button. */
  onEdit?: () => void;
}) {
  const [isRedeeming, setRedeeming] = useState(false);
  const formatWhen = useFormatWhen();
  const { purchaseOrder: order, status } = release;
  // Without the day, nobody sees which releases were left over from yesterday's shifts. This does not fetch the shift, because the
  // dialog with a shift's own releases needs no day.
  const shift = release.peek('tenderJobScheduleShift');
  const shiftDay = shift && formatWhen(shift.startAt, { timeZone: zoneOf(shift), isDayOnly: true });
  const ticketNumber = status === 'redeemed' ? release.redemption?.ticketNumber : null;
  const isRedeemable = status === 'approved' && order?.isManagingRedemption;

  return (
    <ListItem
      title={releaseName(release)}
      subtitle={
        <Facts
          of={[
            showsMaterial && order?.materialType?.displayName,
            amountOf(release.quantity, order),
            release.trucker?.companyName,
            release.isAssignedToShift && joinPresent(['On a shift', shiftDay], ' of '),
            ticketNumber && `Ticket ${ticketNumber}`,
          ]}
        />
      }
      aside={<StatusBadge status={status} />}
      actions={
        <>
          {status === 'editing' && (
            <Btn
              size="sm"
              aria-label={`Approve ${releaseName(release)}`}
              onClick={() => release.approveReleaseTask.start()}
            >
              Approve
            </Btn>
          )}
          {isRedeemable && (
            <Btn size="sm" aria-label={`Redeem ${releaseName(release)}`} onClick={() => setRedeeming(true)}>
              Redeem
            </Btn>
          )}
          {onEdit && status !== 'redeemed' && (
            <Btn size="sm" icon="edit" aria-label={`Edit ${releaseName(release)}`} onClick={onEdit} />
          )}
          {isRedeeming && <RedemptionDialog release={release} onClose={() => setRedeeming(false)} />}
        </>
      }
    />
  );
});

const RedemptionDialog = observer(function RedemptionDialog({
  release,
  onClose,
}: Props & { onClose: () => void }) {
  const store = useService(Store);
  const { purchaseOrder: order } = release;

  const form = useForm({
    model: useFormValues({ ticketNumber: '' }),
    rules: () => ({ ticketNumber: validates.presence() }),
    *submit({ ticketNumber }): Flow {
      const redemption = store.create('material-purchase-order-release-redemption', {
        release,
        ticketNumber,
      });
      try {
        yield* saveAction(redemption, () => release.reloadReleaseTask.perform());
      } catch (failure) {
        // If the first try got no response, the server may refuse the second, because the first has redeemed the release.
        if (release.redemption?.ticketNumber !== ticketNumber) throw failure;
      }
    },
    // Loads the release before the dialog closes, so that its "Redeem" button is already gone. Otherwise the focus would return
    // to that button, and be lost.
    *afterSubmit() {
      yield* followUp(release, () => release.reloadReleaseTask.perform());
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title={`Redeem ${releaseName(release)}`}
      description={joinPresent(
        [order?.materialType?.displayName, amountOf(release.quantity, order), release.trucker?.companyName],
        ', ',
      )}
      submitLabel="Redeem"
      submittingLabel="Redeeming"
      onClose={onClose}
    >
      <TextInput {...form.field('ticketNumber')} hint="It cannot be changed afterwards." takesFocus />
    </FormDialog>
  );
});
