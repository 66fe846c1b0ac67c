import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import type { Shift, ShiftProps } from '@features/shifts/frame/shift';
import { getIsUserAdminOrMemberOfOrganization } from '@records/users/is-user-admin-or-member-of-organization';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CheckInDraft } from '../check-in-draft';
import { ShiftEditPage } from '../shift-edit-page';
import { useToShift } from '../use-to-shift';
import { whyNotAssignable } from '../why-not-assignable';

/** Links to the pages that change one thing of a shift, and has the form for the driver's check-in. */
export const EditShiftView = observer(function EditShiftView() {
  return (
    <ShiftEditPage
      title="Edit Shift"
      icon="job-schedule-shift"
      whyNot={(shift) =>
        shift.cancelledAt
          ? 'This shift has been cancelled.'
          : !shift.brokerShift && 'No trucker has accepted this shift yet.'
      }
    >
      {(shift) => (
        <>
          {shift.isBrokerShift && <AssignmentLinks shift={shift} />}
          {shift.brokerShift && <CheckInCard shift={shift.brokerShift} organization={ownerOf(shift)} />}
        </>
      )}
    </ShiftEditPage>
  );
});

const ownerOf = (shift: Shift) => (shift.isBrokerShift ? shift.trucker : shift.customer);

const AssignmentLinks = observer(function AssignmentLinks({ shift }: ShiftProps) {
  const user = useService(SessionUser);
  if (whyNotAssignable(shift, user)) return null;

  return (
    <Card title="Assignment">
      <List aria-label="Assignment">
        <ListItem
          link={{ to: '~shifts.show.edit.driver' }}
          icon="driver"
          title="Driver"
          aside={shift.driver?.name ?? 'Unassigned'}
        />
        <ListItem
          link={{ to: '~shifts.show.edit.trailer' }}
          icon="trailer"
          title="Trailer"
          aside={shift.trailer?.number ?? 'Unassigned'}
        />
        <ListItem
          link={{ to: '~shifts.show.edit.tractor' }}
          icon="tractor"
          title="Tractor"
          aside={shift.tractor?.number ?? 'Unassigned'}
        />
      </List>
    </Card>
  );
});

const CheckInCard = observer(function CheckInCard({
  shift,
  organization,
}: ShiftProps & { organization: ReturnType<typeof ownerOf> }) {
  const { user, isMemberOfBranch } = useService(SessionUser);
  const mayEdit = useComputedTask(organization, function* (owner) {
    return isMemberOfBranch || (yield* getIsUserAdminOrMemberOfOrganization(user, owner));
  });

  return (
    <Card title="Check-in">
      <CardBody>
        <Loaded from={mayEdit}>
          {(isAllowed) =>
            isAllowed ? (
              <CheckInForm shift={shift} />
            ) : (
              <AlertBox tone="blue">
                Only the members of {organization?.companyName} can change this.
              </AlertBox>
            )
          }
        </Loaded>
      </CardBody>
    </Card>
  );
});

const CheckInForm = observer(function CheckInForm({ shift }: ShiftProps) {
  const { toShift, toReloadedShift } = useToShift();
  const form = useForm({ model: useViewState(CheckInDraft, { shift }), afterSubmit: toReloadedShift });

  return (
    <Form form={form} submitLabel="Save" label="Check-in" onCancel={toShift}>
      <DateTimeInput
        {...form.field('occurredAt', { label: 'Ready at' })}
        timeZoneId={zoneOf(shift)}
        near={shift.startAt}
        // Nobody has typed the saved time. It is when the driver pressed the button.
        isProposed
      />
      <TextArea {...form.field('note')} />
    </Form>
  );
});
