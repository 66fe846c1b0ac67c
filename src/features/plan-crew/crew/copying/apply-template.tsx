import { useComputedTask } from '@core/views/use-computed-task';
import type { Plan, PlanEditorProps } from '@features/plans/editor/plan-editor';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CrewCopyDialog } from './crew-copy-dialog';
import { findSourcePlans, sourceSummary, sourceTitle, WITH_CREW } from './source-plans';

const PLANS_OFFERED = 3;

/** Offers crews of earlier days of the same job, because a job usually keeps its crew. The user can search for other plans. */
export const ApplyTemplate = observer(function ApplyTemplate({ plan }: PlanEditorProps) {
  const [dialog, setDialog] = useState<{ source?: Plan } | null>(null);

  const templates = useComputedTask(
    {
      job_name: plan.jobName,
      job_number: plan.jobNumber,
      start_on_max: plan.startOn,
      'has-crew-requirements': true,
    },
    function* (filter) {
      // Loads the plan's own positions, which the earlier crews are to fill. A search on the page may hide the lists that load
      // them.
      yield* plan.reload(WITH_CREW);
      return filter.job_name && filter.job_number ? yield* findSourcePlans(plan, filter, PLANS_OFFERED) : [];
    },
  );

  return (
    <Card
      title="Earlier crews of this job"
      shouldAnimate={false}
      actions={
        <Btn size="sm" icon="copy" onClick={() => setDialog({})}>
          Copy from Another Plan
        </Btn>
      }
    >
      <LoadedList
        aria-label="Earlier crews"
        from={templates.current}
        empty={{ title: 'No earlier day of this job had a crew' }}
      >
        {(source) => (
          <ListItem
            title={sourceTitle(source)}
            subtitle={sourceSummary(source)}
            actions={<Btn onClick={() => setDialog({ source })}>Use This Crew</Btn>}
          />
        )}
      </LoadedList>

      {dialog && <CrewCopyDialog plan={plan} source={dialog.source} onClose={() => setDialog(null)} />}
    </Card>
  );
});
