import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { sharedValuesOf } from '@features/incidents/form/shared-fields';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { formatJobLabel } from '@lib/labels/job-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isIncidentType } from '@records/incidents/incident-types';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import type { Incident, IncidentProps } from './incident-props';

const PLAN_INCLUDES = [
  'job-production-plan-material-types',
  'job-production-plan-material-types.material-site',
  'job-production-plan-material-types.material-type',
];

/** A plan that starts in the evening may still be running so many hours later, on the next day. */
const NIGHT_HOURS = 12;

/**
 * Adds a copy of the incident to plans that the site served on that day, or in the night that led to it. The copies are children of the
 * incident.
 */
export const PlanChildrenDialog = observer(function PlanChildrenDialog({
  incident,
  onClose,
}: IncidentProps & { onClose: () => void }) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const { userId } = useService(SessionUser);
  const formatWhen = useFormatWhen();
  const { startAt } = incident;
  const day = startAt && dayOf(startAt, zoneOf(incident));

  const plans = useComputedTask([day, incident.subjectId], function* ([startOn, site]) {
    if (!startOn || !site) return [];

    // A colleague may have copied the incident since the page was loaded. A second copy would count the lost time twice.
    yield* orIfFailed(incident.reload({ include: 'children.subject' }), undefined);
    const copies = withoutAbandoned(incident.children);

    const served = (on: Day) =>
      queryAll.perform('job-production-plan', {
        filter: { 'start-on': on, 'material-site': site },
        include: PLAN_INCLUDES,
      });
    const lastNight = (yield* served(addDays(startOn, -1))).filter(
      (plan) => plan.startAt && isBefore(startAt, addHours(plan.startAt, NIGHT_HOURS)),
    );

    return [...lastNight, ...(yield* served(startOn))].filter((plan) =>
      copies.every(({ subject }) => subject !== plan),
    );
  });

  const form = useForm({
    model: useFormValues({ planIds: [] as string[] }),
    *submit({ planIds }) {
      const type = incident.modelName;
      if (!isIncidentType(type)) return;

      const children = (plans.value ?? [])
        .filter(({ id }) => planIds.includes(id))
        .map((plan) => {
          const child: Incident = store.create(type);
          assign(child, {
            ...sharedValuesOf(incident),
            subject: plan,
            status: 'open',
            createdById: userId,
            parent: incident,
          });
          return child;
        });

      // The dialog closes even after a refusal, which a notice names. Another try would add the saved copies once more.
      yield* trySave(children);
      yield* followUp(incident, () => incident.reload({ include: 'children.subject,children.parent' }));
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Copy to Plans" submitLabel="Create Child Incidents" onClose={onClose}>
      <MultiSelect
        {...form.field('planIds', { label: 'Plans that the site served that day' })}
        hint="Plans that have a copy are left out."
        options={(plans.value ?? []).map((plan) => ({
          value: plan.id,
          label: formatJobLabel(plan),
          description: formatWhen(plan.startAt, { timeZone: zoneOf(plan) }),
          isName: true,
        }))}
        {...loadingProps(plans)}
      />
    </FormDialog>
  );
});
