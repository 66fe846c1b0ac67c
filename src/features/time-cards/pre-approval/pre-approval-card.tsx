import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import type { ShiftProps } from '@features/shifts/frame/shift';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { isPresent } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatRange, useFormatWhen } from '@platform/time/use-format-date-time';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PreApprovalForm } from './pre-approval-form';
import { canDestroyPreApproval, canPreApproveTimeCard } from './pre-approval-rights';

interface Props extends ShiftProps {
  savedMessage?: string;
  afterSave?: () => void;
  /** Called after the deletion, when its notice shows. */
  afterDestroy?: () => void;
}

/** Shows a working shift's pre-approval, or the button that adds one. Shows nothing if there is neither. */
export const PreApprovalCard = observer(function PreApprovalCard({
  shift,
  savedMessage = 'Time card pre-approval saved.',
  afterSave,
  afterDestroy,
}: Props) {
  const flashMessages = useService(FlashMessages);
  const [showForm, setShowForm] = useState(false);
  const [wasClosed, setWasClosed] = useState(false);
  const ref = useScrollIntoView<HTMLDivElement>({ when: wasClosed && !showForm });

  const rights = useComputedTask([shift.id, shift.hasApprovedTimeCards], function* () {
    yield* shift.load('timeCardPreApproval');

    return {
      canPreApprove: yield* canPreApproveTimeCard(shift),
      canDestroy: yield* canDestroyPreApproval(shift),
    };
  });

  const reloadCardsTask = useTask(function* () {
    yield* shift.reloadHasManyTask.perform('timeCards');
  });

  function close() {
    setShowForm(false);
    setWasClosed(true);
  }

  if (!rights.value) return <FailedPart from={rights} />;

  const stored = shift.timeCardPreApproval?.isNew ? null : shift.timeCardPreApproval;
  const canEdit =
    rights.value.canPreApprove &&
    !shift.hasApprovedTimeCards &&
    !shift.cancelledAt &&
    (!stored || stored.canUpdate);
  if (!stored && !canEdit) return null;

  return (
    <div ref={ref}>
      <Card
        title="Time Card Pre-approval"
        actions={
          !showForm && (
            <>
              {stored && rights.value.canDestroy && (
                <DeleteBtn
                  model={stored}
                  afterDestroy={() => {
                    flashMessages.success('Time card pre-approval destroyed.');
                    afterDestroy?.();
                    reloadCardsTask.start();
                  }}
                />
              )}
              {canEdit && (
                <Btn size="sm" icon={stored ? 'edit' : 'check'} onClick={() => setShowForm(true)}>
                  {stored ? 'Edit' : 'Pre-approve'}
                </Btn>
              )}
            </>
          )
        }
      >
        {showForm ? (
          <CardBody>
            <PreApprovalForm
              shiftId={shift.id}
              onCancel={close}
              afterSave={() => {
                flashMessages.success(savedMessage);
                afterSave?.();
                reloadCardsTask.start();
                close();
              }}
            />
          </CardBody>
        ) : stored ? (
          <Terms preApproval={stored} timeZone={zoneOf(shift)} />
        ) : (
          <CardBody className="text-ink-muted">
            Accept the driver's hours and quantities ahead of the time card.
          </CardBody>
        )}
      </Card>
    </div>
  );
});

const Terms = observer(function Terms({
  preApproval,
  timeZone,
}: {
  preApproval: TimeCardPreApproval;
  timeZone: Zone;
}) {
  const formatWhen = useFormatWhen();
  const formatRange = useFormatRange();
  const { explicitStartAt, explicitEndAt, explicitDownMinutes, submitAt, note } = preApproval;

  return (
    <>
      <CardRow label="Time">{formatRange(explicitStartAt, explicitEndAt, { timeZone })}</CardRow>
      <CardRow label="Down minutes">{explicitDownMinutes}</CardRow>
      {preApproval.maximumQuantitiesAttributes.map((item) => (
        <CardRow
          key={`${item.service_type_unit_of_measure_id ?? ''}/${item.material_type_id ?? ''}`}
          label={item.serviceTypeUnitOfMeasure?.name ?? 'Quantity'}
        >
          {isPresent(item.quantity) && `At most ${formatNumber(item.quantity, { format: '0,0.[00]' })}`}
        </CardRow>
      ))}
      {submitAt && <CardRow label="Automatic submission">{formatWhen(submitAt, { timeZone })}</CardRow>}
      {note && <CardRow label="Note">{note}</CardRow>}
      <CardRow label="Pre-approved by">{preApproval.createdBy?.name}</CardRow>
    </>
  );
});
