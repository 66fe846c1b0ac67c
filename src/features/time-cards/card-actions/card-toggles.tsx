import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { ApprovalProcessSelect } from '@features/record-controls/pickers/approval-process-select';
import { humanize } from '@lib/text/casing';
import type { TimeCard } from '@records/time-cards/time-card';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { CardRow } from '@ui/cards/card-row';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { observer } from 'mobx-react-lite';

interface Props {
  timeCard: TimeCard;
}

export const PayrollCertificationToggle = observer(function PayrollCertificationToggle({
  timeCard,
  afterSave,
}: Props & { /** Also called after a refusal. */ afterSave?: (timeCardIds: string[]) => void }) {
  const store = useService(Store);
  const toggleTask = useTask({ policy: 'drop' }, function* (): Flow {
    const certification = yield* timeCard.load('timeCardPayrollCertification');

    yield* certification
      ? tryDelete(certification)
      : trySave(store.create('time-card-payroll-certification', { timeCard }), {}, { include: 'time-card' });
    afterSave?.([timeCard.id]);
  });

  return (
    <BtnToggle
      size="xs"
      icon="stamp"
      activeColor="green"
      activeTitle="Certified"
      isActive={Boolean(timeCard.timeCardPayrollCertification)}
      isPending={toggleTask.isRunning}
      onClick={() => toggleTask.start()}
    >
      Certify?
    </BtnToggle>
  );
});

/** Shows neither "Yes" nor "No" as chosen while the card has no setting of its own, because only the server knows the default. */
export const TrailerRequiredToggle = observer(function TrailerRequiredToggle({ timeCard }: Props) {
  const saveTask = useTask({ policy: 'drop' }, function* (isRequired: boolean) {
    yield* trySave(timeCard, { explicitIsTrailerRequiredForApproval: isRequired });
  });

  return (
    <YesNoInput
      label="Trailer required for approval"
      isLabelHidden
      size="sm"
      value={timeCard.explicitIsTrailerRequiredForApproval}
      isDisabled={saveTask.isRunning}
      onChange={(isRequired) => saveTask.start(isRequired)}
    />
  );
});

/** A row of the card's details. Managers can change who approves this one card. */
export const ApprovalProcessRow = observer(function ApprovalProcessRow({ timeCard }: Props) {
  const canChange = timeCard.isUserBranchManager || timeCard.isUserCustomerManager;
  const saveTask = useTask({ policy: 'drop' }, function* (explicitApprovalProcess: string) {
    yield* trySave(timeCard, { explicitApprovalProcess });
  });

  return (
    <CardRow label="Approval process">
      {canChange ? (
        <ApprovalProcessSelect
          label="Approval process"
          isLabelHidden
          size="sm"
          className="max-w-40"
          value={timeCard.approvalProcess}
          isDisabled={saveTask.isRunning}
          onChange={(process: string) => saveTask.start(process)}
        />
      ) : (
        humanize(timeCard.approvalProcess)
      )}
    </CardRow>
  );
});
