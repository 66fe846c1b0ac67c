import { useService } from '@core/services/use-service';
import { crewOf } from '@features/plan-crew/crew/plan-crew';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanTimeline } from '@features/plans/timeline/plan-timeline';
import { liveShiftsOf } from '@features/shifts/plan-shifts/plan-shifts';
import { formatNumber } from '@lib/numbers/format-number';
import { MISSING, compact } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import { observer } from 'mobx-react-lite';

/** Shows the plan's start, end, trucks and crew beside the form, so that the user sees what each change does. */
export const DayAtAGlance = observer(function DayAtAGlance({ plan }: PlanEditorProps) {
  const { format: formatDateTime, formatEnd } = useService(DateTimeFormatter);
  const { startTime, startAt, endAt } = plan;
  const zone = { timeZone: zoneOf(plan) };

  const crew = crewOf(plan);
  const assigned = crew.filter(({ resourceId }) => resourceId);

  const figures = compact([
    !plan.isTemplateOnly && { label: 'Start', value: startTime && formatDateTime(startAt, 'LT', zone) },
    !plan.isTemplateOnly && { label: 'End', value: startTime && formatEnd(startAt, endAt, zone) },
    plan.requiresMaterials && {
      label: 'Tons',
      value: plan.resolvedGoalQuantity && formatNumber(plan.resolvedGoalQuantity, { precision: 0 }),
    },
    plan.requiresTrucking && { label: 'Trucks', value: liveShiftsOf(plan).length },
    // The form's crew section loads the crew when it comes near the view. Until then, there is nothing to count.
    crew.length > 0 && { label: 'Crew', value: `${assigned.length} of ${crew.length}` },
  ]);

  if (figures.length === 0) return null;

  return (
    <section
      aria-label="The day at a glance"
      className="grid grid-cols-1 gap-3 rounded-card border bg-surface p-3"
    >
      <dl className="flex flex-wrap justify-between gap-x-3 gap-y-1.5 xl:flex-col">
        {figures.map(({ label, value }) => (
          <div key={label} className="items-baseline justify-between xl:flex">
            <dt className="text-xs text-ink-subtle">{label}</dt>
            <dd className="font-medium tabular-nums">{value || MISSING}</dd>
          </div>
        ))}
      </dl>
      <PlanTimeline plan={plan} />
    </section>
  );
});
