import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { ShiftDriverMovement } from '@features/driver-movement/shift-movement/shift-driver-movement';
import { Rating } from '@features/shifts/feedback/rating';
import { ShiftFeedbackForm } from '@features/shifts/feedback/shift-feedback-form';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { joinPresent } from '@lib/text/join';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { Dialog } from '@ui/overlays/dialog';
import { PhoneLink } from '@ui/rights/phone-link';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { MonitorProps } from '../plan-monitor';
import type { MonitoredShift } from '../records/monitored-shift';
import { usePlanTime } from './use-plan-time';

/** Shows the selected truck: its driver, its day so far, and its track. */
export const MonitoredShiftCard = observer(function MonitoredShiftCard({
  monitor,
  plan,
  shift,
}: MonitorProps & { shift: MonitoredShift }) {
  const store = useService(Store);
  const viewer = useService(SessionUser);
  const time = usePlanTime(plan);
  const [isGivingFeedback, setIsGivingFeedback] = useState(false);
  const { jobScheduleShift: planned, driverDayDurationMinutesUntilLastExpected: dayMinutes } = shift;

  const { value: full } = useComputedTask(shift.id, (id) =>
    store.find('tender-job-schedule-shift', id, {
      reload: true,
      include:
        'seller-operations-contact,service-events,service-events.tender-job-schedule-shift,service-events.created-by',
      meta: { job: 'contacts', job_schedule_shift: 'time_card_status' },
    }),
  );
  const checkIn = full?.serviceEvents.find(({ kind }) => kind === 'ready_to_work');

  return (
    <Card
      title={shift.label}
      subtitle={joinPresent(
        [
          shift.acceptedTrucker?.companyName,
          shift.trailer?.trailerClassification?.name,
          shift.tractor?.number,
        ],
        ' · ',
      )}
      actions={
        <>
          <Btn size="sm" onClick={() => setIsGivingFeedback(true)}>
            Give Feedback
          </Btn>
          <Btn
            size="sm"
            icon="times"
            aria-label="Close the shift"
            onClick={() => monitor.selectShift(shift)}
          />
        </>
      }
    >
      {viewer.contactsOf(shift.sellerOperationsContact, shift.acceptedTrucker?.id).mobileNumber && (
        <CardRow label="Phone">
          <PhoneLink person={shift.sellerOperationsContact} truckerId={shift.acceptedTrucker?.id} />
        </CardRow>
      )}
      <CardRow label="Checked In">{time(checkIn?.occurredAt ?? shift.readyToWorkAt)}</CardRow>
      <CardRow label="Day at Last Expected Load">
        {joinPresent(
          [
            formatHoursMinutes(dayMinutes),
            shift.truckerShiftSet?.hasConstraints ? 'A minimum applies' : null,
          ],
          ' · ',
        )}
      </CardRow>
      {planned && (
        <CardRow label="Dispatch Instructions">
          <InlineEditor
            label="Dispatch Instructions"
            value={planned.dispatchInstructions}
            isDisabled={!plan.meta.current_user_can_update}
            save={(dispatchInstructions) => saveValues(planned, { dispatchInstructions })}
          >
            {(field) => <TextArea {...field} />}
          </InlineEditor>
        </CardRow>
      )}
      {shift.shiftFeedbacks.map(({ id, rating, reason, note, createdBy }) => (
        <CardRow key={id} label="Feedback">
          <Rating rating={rating} /> {joinPresent([reason?.name, note, createdBy?.name], ' · ')}
        </CardRow>
      ))}
      <CardSection title="Driver Movement">
        <ShiftDriverMovement
          planId={plan.id}
          driverId={shift.sellerOperationsContactId}
          tenderJobScheduleShiftId={shift.id}
        />
      </CardSection>

      {isGivingFeedback && (
        <Dialog title="Shift Feedback" onClose={() => setIsGivingFeedback(false)}>
          <ShiftFeedbackForm
            tenderJobScheduleShiftId={shift.id}
            afterCancel={() => setIsGivingFeedback(false)}
            afterSave={() => {
              setIsGivingFeedback(false);
              monitor.refreshTask.start(true);
            }}
          />
        </Dialog>
      )}
    </Card>
  );
});
