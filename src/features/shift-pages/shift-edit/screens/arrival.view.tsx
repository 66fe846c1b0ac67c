import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { settled } from '@core/tasks/waits';
import { ArrivalEstimateFields, useArrivalEstimate } from '@features/shifts/check-in/arrival-estimate-form';
import { awaitsArrival } from '@features/shifts/check-in/driver-steps';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { ShiftEditPage } from '../shift-edit-page';
import { useToShift } from '../use-to-shift';

export const ArrivalView = observer(function ArrivalView() {
  const clock = useService(Clock);

  return (
    <ShiftEditPage
      title="Estimate Arrival"
      icon="clock"
      whyNot={(shift) =>
        !awaitsArrival(shift, clock.now()) && 'This shift is not expecting its truck any more.'
      }
    >
      {(shift) => <ArrivalForm shift={shift} />}
    </ShiftEditPage>
  );
});

const ArrivalForm = observer(function ArrivalForm({ shift }: ShiftProps) {
  const { modelTask } = useRoute(ShiftRoute);
  const { toShift } = useToShift();
  const formatDateTime = useFormatDateTime();

  const form = useArrivalEstimate({ shift }, function* () {
    modelTask.reload();
    yield* settled(modelTask.wait());
    toShift();
  });
  const earlier = shift.expectedTimeOfArrivals.filter(({ isNew }) => !isNew);
  const timeOf = (at: Date | null | undefined) => formatDateTime(at, 'ddd LT', { timeZone: zoneOf(shift) });

  return (
    <>
      <Form form={form} submitLabel="Send" onCancel={toShift}>
        <ArrivalEstimateFields form={form} shift={shift} />
      </Form>

      {earlier.length > 0 && (
        <Card title="Earlier Estimates">
          <List aria-label="Earlier estimates">
            {sortByDescending(earlier, 'createdAt').map(({ id, unsure, expectedAt, createdAt, note }) => (
              <ListItem
                key={id}
                title={unsure ? 'Not sure yet' : timeOf(expectedAt)}
                subtitle={note}
                aside={`Sent ${timeOf(createdAt)}`}
              />
            ))}
          </List>
        </Card>
      )}
    </>
  );
});
