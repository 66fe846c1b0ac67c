import { useComputedTask } from '@core/views/use-computed-task';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { canUserEdit, type PlanProps } from '@features/plans/frame/plan';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DescriptionEditor } from '../editors/description-editor';

export const SafetyRisks = observer(function SafetyRisks({ plan }: PlanProps) {
  const [addedCount, setAddedCount] = useState(0);

  // Copies the list. Otherwise, a line would disappear when the user empties it to type a new text.
  const risks = useComputedTask(plan.id, function* () {
    return [...(yield* plan.loadLatest('jobProductionPlanSafetyRisks'))];
  });

  if (!canUserEdit(plan)) {
    return (
      <>
        {/* Only for readers. While somebody types, the lines must stay in their places. */}
        <RefreshWhileShown load={risks} every={5 * 60_000} />
        <LoadedList from={risks} empty={{ title: 'No safety risks are listed', isCompact: true }}>
          {(risk) => <ListItem icon="exclamation-triangle" title={risk.description} />}
        </LoadedList>
      </>
    );
  }

  return (
    <Loaded from={risks}>
      {(loaded) => (
        <CardBody className="grid grid-cols-1 gap-2">
          {Array.from({ length: loaded.length + addedCount }, (_, index) => (
            <DescriptionEditor
              key={index}
              label={`Risk ${index + 1}`}
              planId={plan.id}
              risk={loaded[index]}
            />
          ))}
          <div className="flex flex-wrap items-center gap-3">
            <Btn icon="plus" size="sm" onClick={() => setAddedCount(addedCount + 1)}>
              Add Risk
            </Btn>
            <span className="text-xs text-ink-subtle">Saved as you type. Empty a line to remove it.</span>
          </div>
        </CardBody>
      )}
    </Loaded>
  );
});
