import { useViewState } from '@core/views/use-view-state';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { BulkRequisitions, RequisitionActions, type RequisitionProps } from './requisition-actions';
import { RequisitionInfo, RequisitionStatus } from './requisition-status';
import type { RequisitionCallbacks } from './requisitions';

/**
 * Requests a shift's time card from the server, and shows the result. For a narrow row, build a button of its own on
 * `RequisitionActions`.
 */
export const RequisitionButton = observer(function RequisitionButton(props: RequisitionProps) {
  const { existing, saveTask, reloadTask, errors, timeCardRequisition } = useViewState(
    RequisitionActions,
    props,
  );

  return (
    <div className="grid gap-3">
      <div className="flex flex-wrap items-center gap-3">
        <Btn
          icon="auto-time-card"
          isPending={saveTask.isRunning || reloadTask.isRunning}
          onClick={() => saveTask.start()}
        >
          Requisition Time Card
        </Btn>
        {timeCardRequisition && <RequisitionStatus requisition={timeCardRequisition} />}
      </div>

      <FailedPart from={existing} />
      <ServerErrors errors={errors} />
      <RequisitionInfo shiftIds={[props.shift.id]} />
    </div>
  );
});

export const BulkRequisitionButton = observer(function BulkRequisitionButton({
  shiftIds,
  ...callbacks
}: RequisitionCallbacks & { shiftIds: readonly string[] }) {
  const { bulkTask, failureHeading, errors } = useViewState(BulkRequisitions, callbacks);

  return (
    <div className="grid justify-items-start gap-3">
      <Btn
        icon="auto-time-card"
        isDisabled={shiftIds.length === 0}
        isPending={bulkTask.isRunning}
        onClick={() => bulkTask.start(shiftIds)}
      >
        Requisition {shiftIds.length > 0 ? countOf(shiftIds.length, 'Time Card') : 'Time Cards'}
      </Btn>

      <ServerErrors heading={failureHeading} errors={errors} />
      <RequisitionInfo shiftIds={shiftIds} />
    </div>
  );
});
