import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props extends PlanEditorProps {
  /** The descriptions of the plan's own risks. */
  listed: readonly Maybe<string>[];
}

/** Suggests risks that the server sees in a plan. One click adds a risk. */
export const RiskSuggestions = observer(function RiskSuggestions({ plan, listed }: Props) {
  const store = useService(Store);
  const [suggested, setSuggested] = useState<readonly string[]>();
  const open = suggested?.filter((risk) => !listed.includes(risk));

  const suggestTask = useTask({ policy: 'drop', captureErrors: true }, function* (): Flow {
    const request = store.create('job-production-plan-safety-risks-suggestion', { jobProductionPlan: plan });
    setSuggested((yield* saveValues(request)).risks);
  });
  const addTask = useTask({ policy: 'drop' }, function* (description: string): Flow {
    yield* trySave(store.create('job-production-plan-safety-risk', { jobProductionPlan: plan }), {
      description,
    });
  });

  return (
    <>
      {open && open.length > 0 && (
        <List aria-label="Suggested risks">
          {open.map((risk) => (
            <ListItem
              key={risk}
              icon="lightbulb"
              title={risk}
              actions={
                <Btn
                  size="sm"
                  icon="plus"
                  aria-label={`Add ${risk}`}
                  isDisabled={addTask.isRunning}
                  onClick={() => addTask.start(risk)}
                >
                  Add
                </Btn>
              }
            />
          ))}
        </List>
      )}
      <CardBody className="flex flex-wrap items-center gap-3">
        <Btn size="sm" isPending={suggestTask.isRunning} onClick={() => suggestTask.start()}>
          Suggest Risks
        </Btn>
        {open?.length === 0 && <span className="text-ink-muted">No further risks come to mind.</span>}
        <ServerErrors errors={suggestTask.serverErrors} />
      </CardBody>
    </>
  );
});
