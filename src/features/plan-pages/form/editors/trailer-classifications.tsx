import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { followTrailerClass } from './follow-trailer-class';
import { type AcceptedClass, TrailerDialog, WITH_CLASSES } from './trailer-dialog';

function limitsOf(row: AcceptedClass): string {
  const tons = row.explicitMaterialTransactionTonsMax ?? row.materialTransactionTonsMax;
  const pounds = row.grossWeightLegalLimitLbsExplicit ?? row.grossWeightLegalLimitLbs;
  const equivalents = compact((row.trailerClassificationEquivalents ?? []).map(({ name }) => name));

  return joinPresent(
    [
      tons ? `Up to ${tons} tons a load` : null,
      pounds ? `${formatNumber(pounds, { precision: 0 })} lbs gross` : null,
      equivalents.length > 0 ? `Also accepts ${equivalents.join(', ')}` : null,
    ],
    ' · ',
  );
}

export const TrailerClassifications = observer(function TrailerClassifications({ plan }: PlanEditorProps) {
  const [editing, setEditing] = useState<{ row?: AcceptedClass } | null>(null);

  const loading = useComputedTask(plan.id, () =>
    plan.reloadRelationship('jobProductionPlanTrailerClassifications', WITH_CLASSES),
  );
  // Call `perform`, not `start`. The run then belongs to the deletion, which goes on after the user has left the page.
  const followTask = useTask((former: AcceptedClass['trailerClassification']) =>
    followTrailerClass(plan, former),
  );
  const rows = loading.value ? plan.jobProductionPlanTrailerClassifications.filter((row) => !row.isNew) : [];

  return (
    <Card
      title="Trailer classifications"
      shouldAnimate={false}
      actions={
        <Btn icon="plus" onClick={() => setEditing({})}>
          Add Trailer
        </Btn>
      }
    >
      <Loaded from={loading}>
        {() =>
          rows.length === 0 ? (
            <EmptyState
              isCompact
              title="No trailers yet"
              description="Add the kinds of trailer that can haul for this plan."
            />
          ) : (
            <List>
              {rows.map((row) => (
                <ListItem
                  key={row.id}
                  icon="trailer"
                  title={row.trailerClassification?.name}
                  subtitle={limitsOf(row)}
                  actions={
                    <>
                      <Btn
                        variant="ghost"
                        icon="edit"
                        aria-label="Edit trailer classification"
                        onClick={() => setEditing({ row })}
                      />
                      <DeleteBtn
                        model={row}
                        afterDestroy={() => followTask.perform(row.trailerClassification)}
                      />
                    </>
                  }
                />
              ))}
            </List>
          )
        }
      </Loaded>

      {editing && <TrailerDialog plan={plan} row={editing.row} onClose={() => setEditing(null)} />}
    </Card>
  );
});
