import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { loadRequirements } from '@features/plan-crew/crew/plan-crew';
import { switchCrewOn } from '@features/plan-crew/crew/switch-crew-on';
import type { Plan } from '@features/plans/editor/plan-editor';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { addHours, addMinutes } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { canWork } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import type { CrewType } from '@records/crews/crew-type';
import { isAvailableBetween } from '@records/crews/is-available-between';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { Dialog } from '@ui/overlays/dialog';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PlanFields } from './inline-plan-form';
import { usePlanForm } from './use-plan-form';

const TITLE = 'New Plan';
interface Props {
  /** Without this, the dialog first asks for a customer of the branch in view. */
  customerId?: Maybe<string>;
  startOn: Day;
  /** The time that the user has clicked on the board. */
  startAt?: Date;
  /** Without this, the customer's time zone applies. */
  timeZoneId?: Zone;
  projectId?: string;
  /**
   * The laborer or machine in whose row the user has clicked. It joins the crew of the new plan, under the classification below.
   */
  resourceId?: string;
  resourceClassificationId?: string;
  /** The kind of that resource. Without this, it is a laborer. */
  crewType?: CrewType;
  afterSave: (plan: Plan) => void;
  /** Called when the user cancels. If only the laborer or machine was refused, the plan exists all the same. */
  onCancel: () => void;
}

/** Makes a plan on a board's day. It begins with a crew, but without trucking and materials. */
export const CrewPlanDialog = observer(function CrewPlanDialog(props: Props) {
  const store = useService(Store);
  const nav = useService(NavHierarchy);
  const [customerId, setCustomerId] = useState(props.customerId);

  const zone = useComputedTask(customerId, function* (id) {
    if (!id) return null;

    const known = props.timeZoneId ?? store.peek('customer', id)?.defaultTimeZoneId;
    return (
      known ?? nav.timeZoneIdFor((yield* store.find('customer', id, { reload: true })).defaultTimeZoneId)
    );
  });

  if (customerId && zone.value)
    return <CrewPlanForm {...props} customerId={customerId} timeZoneId={zone.value} />;
  if (props.customerId && zone.isLoading) return null;

  return (
    <Dialog
      title={TITLE}
      description={formatDay(props.startOn, 'dddd, MMM D')}
      size="sm"
      isDismissable
      onClose={props.onCancel}
    >
      {!props.customerId && (
        <CustomerPicker label="Customer" value={customerId} onChange={setCustomerId} only={canWork} />
      )}
      <FailedPart from={zone} />
    </Dialog>
  );
});

const CrewPlanForm = observer(function CrewPlanForm(props: Props & { customerId: string; timeZoneId: Zone }) {
  const { customerId, timeZoneId, startOn, startAt, projectId, resourceId, afterSave, onCancel } = props;
  const { crewType = 'labor' } = props;
  const store = useService(Store);

  const form = usePlanForm({
    customerId,
    timeZoneId,
    initial: {
      startOn,
      projectId,
      startTime: startAt && timeOf(addMinutes(startAt, 1), timeZoneId),
      isManagingCrewRequirements: true,
      requiresTrucking: false,
      requiresMaterials: false,
    },
    projectOverwrites: true,
    alsoSave: (plan) => putOnCrew(plan, props),
    afterSave,
  });

  const start = form.model.startTime ? form.model.startAtComputed : null;
  const isFree = useComputedTask(start?.getTime(), function* () {
    if (!resourceId || !start) return true;

    return yield* isAvailableBetween(store, crewType, resourceId, start, addHours(start, USUAL_SHIFT_HOURS));
  });

  return (
    <FormDialog form={form} title={TITLE} size="lg" submitLabel="Create Plan" onClose={onCancel}>
      {isFree.value === false && (
        <AlertBox tone="yellow" role="alert">
          This {crewType === 'labor' ? 'laborer' : 'machine'} is booked or away within {USUAL_SHIFT_HOURS}{' '}
          hours of that start.
        </AlertBox>
      )}
      <PlanFields form={form} offersRecentJobSites />
    </FormDialog>
  );
});

/**
 * Puts the laborer or machine on the new plan's crew. If the template has brought an open place of this classification, they get
 * it.
 */
function* putOnCrew(plan: Plan, props: Props): Flow {
  const { resourceId, resourceClassificationId, crewType = 'labor' } = props;
  if (!resourceId || !resourceClassificationId) return;

  // The template may have switched the crew off.
  yield* switchCrewOn(plan);
  const requirements = yield* loadRequirements(plan, crewType);
  const open = requirements.find(
    (each) => each.classificationId === resourceClassificationId && !each.isAssigned,
  );

  yield* saveValues(
    open ??
      plan
        .use(Store)
        .create(`${crewType}-requirement`, { jobProductionPlanId: plan.id, resourceClassificationId }),
    { resourceId },
  );
}
