import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { CostCodeSplit } from '@features/plans/cost-code-swap/cost-code-split';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { RequisitionButton } from '@features/shifts/requisitions/requisition-buttons';
import { TimeCardActions } from '@features/time-cards/card-actions/time-card-actions';
import { TimeChangeForm } from '@features/time-cards/card-actions/time-change-form';
import { CardEvidence } from '@features/time-cards/card-form/card-evidence';
import { loadShiftForForms } from '@features/time-cards/pre-approval/load-shift-for-forms';
import { PreApprovalCard } from '@features/time-cards/pre-approval/pre-approval-card';
import { joinPresent } from '@lib/text/join';
import { Card, CardBody } from '@ui/cards/card';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ManagedShift } from '../records/managed-shift';
import { ShiftLoads } from './shift-loads';

function useFullShift(shiftId: string, cardId?: string) {
  const store = useService(Store);

  return useComputedTask([shiftId, cardId], () =>
    loadShiftForForms(store, shiftId, ['time-cards.time-card-cost-code-allocation']),
  );
}

export const TimeChangePanel = observer(function TimeChangePanel({
  shiftId,
  onClose,
  reload,
}: {
  shiftId: string;
  onClose: () => void;
  reload: () => void;
}) {
  const loaded = useFullShift(shiftId);

  return (
    <Card title="Time Change" className="max-w-3xl">
      <Loaded from={loaded}>
        {({ timeCards: [timeCard] }) =>
          timeCard && (
            <CardBody>
              <TimeChangeForm
                timeCard={timeCard}
                skipTimeCardNotEditable
                showMinimal
                showDurationHours
                savedMessage="Time change successful."
                onCancel={onClose}
                afterSave={() => {
                  reload();
                  onClose();
                }}
              />
            </CardBody>
          )
        }
      </Loaded>
    </Card>
  );
});

/** Shows where the driver went, beside the fields for the times. */
export const ShiftEvidence = observer(function ShiftEvidence({ shiftId }: { shiftId: string }) {
  const loaded = useFullShift(shiftId);

  return <Loaded from={loaded}>{(shift) => <CardEvidence shift={shift} />}</Loaded>;
});

/** Shows all that is needed to approve a shift's card: its status, the driver's movement, the tickets and the photos. */
export const ShiftReview = observer(function ShiftReview({
  shift,
  reload,
  afterRequisition,
  afterStatusChange,
}: {
  shift: ManagedShift;
  reload: () => void;
  afterRequisition: () => void;
  afterStatusChange: () => void;
}) {
  const loaded = useFullShift(shift.id, shift.timeCard?.id);
  useRefreshWhileShown(loaded);

  return (
    <Loaded from={loaded}>
      {(full) => {
        const card = full.timeCards.find(({ isNew }) => !isNew);
        const plan = full.jobProductionPlan;

        return (
          <>
            <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
              {card ? (
                <TimeCardActions
                  timeCard={card}
                  shownCard={shift.timeCards.find(({ id }) => id === card.id)}
                  reload={reload}
                  afterChange={afterStatusChange}
                />
              ) : (
                <Card title="Time Card">
                  <CardBody>
                    <RequisitionButton shift={full} onSuccess={afterRequisition} />
                  </CardBody>
                </Card>
              )}
              <div className="grid grid-cols-1 gap-3">
                {card && plan && (
                  <Card title="Booked To">
                    <CardBody>
                      <CostCodeSplit
                        plan={plan}
                        label={joinPresent(['Time card', full.driver?.name], ' of ')}
                        subjectModelName="time-card"
                        subjectId={card.id}
                        allocation={card.timeCardCostCodeAllocation}
                        totalDurationMinutes={card.truckerTotalMinutes ?? undefined}
                        afterSave={reload}
                      />
                    </CardBody>
                  </Card>
                )}
                {card && (
                  <FileAttachments
                    of={card}
                    attachedMessage="Attachment successfully saved"
                    onAttached={reload}
                  />
                )}
                {shift.timeCardPreApproval && (
                  <PreApprovalCard shift={full} afterSave={reload} afterDestroy={reload} />
                )}
              </div>
            </div>
            <CardEvidence shift={full} afterTimeCardSave={reload} />
            {shift.materialTransactions.length > 0 && <ShiftLoads shift={shift} reload={reload} />}
          </>
        );
      }}
    </Loaded>
  );
});
