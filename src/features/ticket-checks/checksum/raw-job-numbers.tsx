import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { Fetch } from '@data/persistence/fetch';
import { trySave } from '@data/persistence/try-save';
import type { Plan, PlanProps } from '@features/plans/frame/plan';
import { commaListIncludes, splitCommaList, toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';

const RELATED = 'related_material_site_raw_job_numbers';

/** Whether the plan counts the tickets of this job number. A plan without numbers of the sites counts its own job number. */
export function isNumberSelected(
  { rawJobNumber, jobNumber }: Pick<Plan, 'rawJobNumber' | 'jobNumber'>,
  number: string,
): boolean {
  return commaListIncludes(rawJobNumber || jobNumber, number);
}

/** Chooses the job numbers under which the material sites record the plan's tickets. Each click is saved at once. */
export const RawJobNumbers = observer(function RawJobNumbers({ plan }: PlanProps) {
  const fetch = useService(Fetch);
  const related = useComputedTask(plan.id, function* (id) {
    const numbers = yield* fetch.meta('job-production-plan', id, `-default,${RELATED}`);
    return ((numbers ?? []) as unknown[]).map(String);
  });

  const toggleTask = useTask({ policy: 'enqueue' }, function* (number: string) {
    yield* trySave(plan, { rawJobNumber: toggled(splitCommaList(plan.rawJobNumber), number).join(',') });
  });

  const numbers = uniq(
    compact([
      ...splitCommaList(plan.rawJobNumber),
      ...splitCommaList(plan.jobNumber),
      ...(related.value ?? []),
    ]),
  );

  return (
    <div className="grid grid-cols-1 gap-2">
      <fieldset aria-label="Job numbers of the material sites" className="flex min-w-0 flex-wrap gap-2">
        {numbers.map((number) => (
          <BtnToggle
            key={number}
            size="sm"
            isActive={isNumberSelected(plan, number)}
            activeIcon="check"
            onClick={() => toggleTask.start(number)}
          >
            {number}
          </BtnToggle>
        ))}
      </fieldset>
      {numbers.length === 0 && !related.isLoading && (
        <p className="text-ink-muted">The plan’s sites have recorded no job numbers yet.</p>
      )}
      <FailedPart from={related} />
    </div>
  );
});
