import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { ArrivalCard } from '@features/shifts/check-in/arrival-card';
import { CheckInStep } from '@features/shifts/check-in/check-in-step';
import { useCanDeleteFeedback } from '@features/shifts/feedback/feedback-item';
import { ShiftFeedbackForm } from '@features/shifts/feedback/shift-feedback-form';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { truckerShiftLink } from '@features/shifts/frame/shift-links';
import { DeleteCardButton } from '@features/time-cards/card-actions/delete-card-button';
import { PreApprovalCard } from '@features/time-cards/pre-approval/pre-approval-card';
import { FlashMessages } from '@platform/flash/flash-messages';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TruckerShiftSummary } from './trucker-shift-summary';

const QUERY = {
  reload: true,
  include: [
    'broker',
    'customer',
    'ready-to-work',
    'ready-to-work.tender-job-schedule-shift',
    'ready-to-work.created-by',
    'tender-job-schedule-shifts.accepted-broker-tender-job-schedule-shift.shift-feedbacks',
    'tender-job-schedule-shifts.service-events',
    'accepted-broker-tender-job-schedule-shift.tender',
    'accepted-broker-tender-job-schedule-shift.tender.seller',
    'accepted-broker-tender-job-schedule-shift.seller-operations-contact',
    'accepted-customer-tender-job-schedule-shift',
    'job.job-production-plan',
  ].join(','),
  meta: {
    user: 'is_transmitting_location',
    job_schedule_shift:
      'accepted_shift_assignment,job_production_plan_job_name,job_production_plan_job_number,time_card_status,current_user_can_take_action',
  },
};

/** Shows a planned shift with its arrival, feedback, pre-approval and time card. */
export const ShiftDetails = observer(function ShiftDetails({
  plannedShiftId,
  showTrucker = false,
  afterChange,
}: {
  plannedShiftId: string;
  /** Names the trucker. Use this on pages with the shifts of several truckers. */
  showTrucker?: boolean;
  /** Called after each change, so that a list can reload its light copies. */
  afterChange?: () => void;
}) {
  const store = useService(Store);
  const loaded = useComputedTask(plannedShiftId, (id) => store.find('job-schedule-shift', id, QUERY));
  // A dispatcher waits here for a late driver to check in.
  useRefreshWhileShown(loaded);

  return (
    <Loaded from={loaded}>
      {(planned) => {
        const worked = planned.acceptedBrokerTenderJobScheduleShift;
        if (!worked) return <EmptyState icon="trucker" title="No trucker has accepted this shift" />;

        return (
          <div className="grid grid-cols-1 gap-4">
            <CheckInStep shift={worked} afterSave={afterChange} />
            <TruckerShiftSummary shift={worked} showTrucker={showTrucker} afterSave={afterChange} />
            <ArrivalCard shift={worked} />
            <BrokerShiftActions {...{ planned, afterChange }} shift={worked} refresh={loaded.retry} />
          </div>
        );
      }}
    </Loaded>
  );
});

interface ActionsProps extends ShiftProps {
  planned: RecordOf<'job-schedule-shift'>;
  refresh: () => void;
  afterChange?: () => void;
}

const BrokerShiftActions = observer(function BrokerShiftActions(props: ActionsProps) {
  const { shift, planned, refresh, afterChange } = props;
  const flashMessages = useService(FlashMessages);
  const { isMemberOfBranch, isMemberOfCustomer, isUserBranchManager } = useService(SessionUser);
  const canDeleteFeedback = useCanDeleteFeedback();
  const [isAddingFeedback, setIsAddingFeedback] = useState(false);
  const card = shift.timeCards.find(({ isNew }) => !isNew);

  const customersShift = {
    branch_id: planned.brokerId ?? '',
    customer_id: planned.customerId ?? '',
    shift_id: planned.acceptedCustomerTenderJobScheduleShiftId ?? '',
  };
  const feedbackLink = (feedbackId: string): LinkTarget => ({
    to: `${CUSTOMER}.shifts.show.feedback.show`,
    params: { ...customersShift, feedback_id: feedbackId },
  });
  const cardLink = ({ id }: { id: string }): LinkTarget => ({
    to: `${isMemberOfCustomer ? CUSTOMER : TRUCKER}.shifts.show.time-cards.show`,
    params: {
      ...(isMemberOfCustomer ? customersShift : truckerShiftLink(shift, planned.brokerId).params),
      time_card_id: id,
    },
  });

  return (
    <>
      <PreApprovalCard
        shift={shift}
        savedMessage="Time card pre-approval created."
        afterSave={refresh}
        afterDestroy={() => {
          flashMessages.success('Time card pre-approval deleted.');
          refresh();
        }}
      />

      {card && (
        <Card
          title="Time Card"
          actions={
            card.canDelete &&
            isUserBranchManager && (
              <DeleteCardButton
                timeCard={card}
                afterDestroy={() => {
                  refresh();
                  afterChange?.();
                }}
              />
            )
          }
        >
          <List>
            <ListItem
              link={cardLink(card)}
              icon="time-card"
              title={card.ticketNumber ? `Time card ${card.ticketNumber}` : 'Time card'}
              aside={<StatusBadge status={card.status} />}
            />
          </List>
        </Card>
      )}

      {(isMemberOfBranch || isMemberOfCustomer) && (
        <Card
          title="Feedback"
          actions={
            !isAddingFeedback && (
              <Btn size="sm" icon="plus" onClick={() => setIsAddingFeedback(true)}>
                Add Feedback
              </Btn>
            )
          }
        >
          {isAddingFeedback && (
            <CardBody>
              <ShiftFeedbackForm
                tenderJobScheduleShiftId={shift.id}
                afterCancel={() => setIsAddingFeedback(false)}
                afterSave={() => {
                  flashMessages.success('Feedback sent to trucker and dispatcher');
                  setIsAddingFeedback(false);
                  refresh();
                }}
              />
            </CardBody>
          )}
          {shift.shiftFeedbacks.length > 0 && (
            <List aria-label="Feedback">
              {shift.shiftFeedbacks.map((feedback) => (
                <ListItem
                  key={feedback.clientId}
                  link={feedbackLink(feedback.id)}
                  title={feedback.reason?.name ?? 'Feedback'}
                  subtitle={feedback.note}
                  actions={canDeleteFeedback && <DeleteBtn model={feedback} />}
                />
              ))}
            </List>
          )}
        </Card>
      )}
    </>
  );
});
