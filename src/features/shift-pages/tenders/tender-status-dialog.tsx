import { refusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { saveStatusAction } from '@features/record-controls/status-changes/save-status-action';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { OFFERED_TENDER } from '@features/shifts/offered-tenders/trucker-offered-tenders';
import { isStillOffered } from '@features/shifts/tenders/is-still-offered';
import { isStepForward, statusAction } from '@lib/labels/status-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { freeReleases } from '@records/shifts/free-releases';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { openShiftsOf } from '@records/tenders/open-shifts';
import { getTenderActionModelNameFromNewStatus } from '@records/tenders/tender-action';
import { isAcceptedTenderStatus, type TenderStatus } from '@records/tenders/tender-statuses';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  tender: RecordOf<'tender'>;
  newStatus: TenderStatus;
  /** Loads the tender again, with its shifts and its history. */
  reload: () => void;
  onClose: () => void;
}

export const TenderStatusDialog = observer(function TenderStatusDialog({
  tender,
  newStatus,
  reload,
  onClose,
}: Props) {
  const store = useService(Store);
  const [shownStatus, setShownStatus] = useState(tender.status);
  const type = getTenderActionModelNameFromNewStatus(newStatus);
  const isReturn = newStatus === 'returned';
  const isStepBack = !isStepForward(newStatus);
  const openShifts = openShiftsOf(tender);
  const { isMemberOfBranch } = useService(SessionUser);
  // Before a trucker has accepted, no driver can have checked in.
  const unpaidWork = useComputedTask(
    isAcceptedTenderStatus(tender.status) ? openShifts.map((shift) => shift.jobScheduleShiftId) : [],
    (ids) => warningOfUnpaidWork(tender, compact(ids)),
  );
  // Only the branch can excuse a trucker, not the trucker itself.
  const canWaive = isMemberOfBranch && !isStepBack && tender.isA('broker-tender');

  /**
   * Fails if the status has changed since the dialog was opened. The user wanted to take back an offer, not trucks that were promised
   * meanwhile.
   */
  function* expectStatusAsShown(): Flow {
    const { status } = yield* tender.reload();
    // It may have been cancelled by an earlier try whose response was lost.
    if (status === shownStatus || status === newStatus) return;

    setShownStatus(status);
    throw refusal(`This tender is now ${status ?? 'gone'}. Cancel it again if you still mean to.`);
  }

  const action = `${statusAction(newStatus)} Tender`;
  // The user reads which drivers have checked in before they can confirm.
  if (isStepBack && !unpaidWork.isLoaded)
    return <LoadingDialog title={action} from={unpaidWork} onClose={onClose} />;

  return (
    type && (
      <StatusChangeForm
        action={action}
        description={
          isReturn ? 'You are about to Return your Tender. Enter why to confirm this action.' : undefined
        }
        warning={joinPresent([
          isStepBack &&
            openShifts.length > 1 &&
            `All ${countOf(openShifts.length, 'shift')} of this tender go with it.`,
          isReturn &&
            openShifts.length > 1 &&
            'If only some of the trucks are missing, call dispatch instead.',
          unpaidWork.value,
        ])}
        cancelLabel="Back"
        isDestructive={isStepBack}
        requiresComment={isReturn}
        waiverLabel={canWaive ? "Do not check the trucker's certifications" : undefined}
        onClose={onClose}
        submit={function* ({ comment, isCheckWaived: skipCertificationValidation }): Flow {
          if (newStatus === 'cancelled') yield* expectStatusAsShown();

          const isAnswer = tender.status === 'offered' && newStatus !== 'cancelled';
          const reloadShifts = () => tender.reloadRelationship('tenderJobScheduleShifts');
          if (!isAnswer || (yield* isStillOffered(tender, reloadShifts)))
            yield* saveStatusAction(
              store.create(type, { tender, comment, skipCertificationValidation }),
              tender,
            );
          if (isStepBack)
            yield* freeReleases(
              tender,
              tender.tenderJobScheduleShifts.map((shift) => shift.jobScheduleShiftId),
            );
          yield* followUp(tender, reload);
          // The lists of open offers have a light copy of the tender, which is reloaded too.
          yield* followUp(tender, () => store.peek(OFFERED_TENDER, tender.id)?.reload());
        }}
      />
    )
  );
});
