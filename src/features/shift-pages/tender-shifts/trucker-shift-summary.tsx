import { useService } from '@core/services/use-service';
import { AssignmentResourcePicker } from '@features/shifts/assigning/assignment-resource-picker';
import { ShiftDriver } from '@features/shifts/details/shift-driver';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { ShiftProgressBadge } from '@features/shifts/progress/shift-progress-badge';
import { TrailerNumber } from '@features/shifts/rows/trailer-number';
import { SessionUser } from '@session/user/session-user';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';
import { whyNotAssignable } from '../shift-edit/why-not-assignable';

interface Props extends ShiftProps {
  /** Whether to name the trucker. Not needed on a trucker's own page. */
  showTrucker: boolean;
  afterSave?: () => void;
}

/** Shows the driver, the trailer and the progress of a shift. */
export const TruckerShiftSummary = observer(function TruckerShiftSummary({
  shift,
  showTrucker,
  afterSave,
}: Props) {
  const user = useService(SessionUser);

  return (
    <Card title="Assignment" actions={<ShiftProgressBadge shift={shift} />}>
      {showTrucker && <CardRow label="Trucker">{shift.tender?.seller?.companyName}</CardRow>}
      <CardRow label="Driver">
        <ShiftDriver shift={shift} />
      </CardRow>
      <CardRow label="Truck" valueIfBlank="Unassigned">
        {(shift.trailer ?? shift.tractor) && (
          <span className="flex">
            <TrailerNumber trailer={shift.trailer?.number} tractor={shift.tractor?.number} />
          </span>
        )}
      </CardRow>
      {!whyNotAssignable(shift, user) && (
        <CardBody className="flex flex-wrap items-center justify-between gap-2">
          <span className="text-ink-muted">Change</span>
          <AssignmentResourcePicker shift={shift} afterSave={afterSave} />
        </CardBody>
      )}
    </Card>
  );
});
