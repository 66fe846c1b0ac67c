import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { formsOf, groupedByPhase } from './revenue-item-form';
import { RevenueItemsDialog } from './revenue-items-dialog';

export const RevenueItemsCard = observer(function RevenueItemsCard({ plan }: PlanEditorProps) {
  const planItems = useService(PlanParts).revenueItems(plan.id);
  const [isEditing, setIsEditing] = useState(false);

  // An estimate set tells which of an item's estimates is the bid.
  const estimateSets = useQueryAll('project-estimate-set-lite', {
    filter: { project: plan.projectId },
    include: 'project',
  });

  const phases = groupedByPhase(formsOf(plan.id, planItems.value ?? []));

  return (
    <>
      <Card
        title="Revenue items"
        subtitle="What this plan produces of the project."
        shouldAnimate={false}
        actions={
          <Btn
            size="sm"
            icon="edit"
            isDisabled={!planItems.value || estimateSets.isLoading}
            onClick={() => setIsEditing(true)}
          >
            Plan Quantities
          </Btn>
        }
      >
        <FailedPart from={estimateSets} className="m-gutter" />
        <LoadedItems from={planItems} empty={{ title: 'No revenue items yet', isCompact: true }}>
          {() => (
            <List aria-label="Revenue items">
              {phases.flatMap(({ name, forms }) =>
                forms.map(({ model, item, revenueItemLabel, percentageGroup }) => (
                  <ListItem
                    key={model?.id}
                    title={revenueItemLabel}
                    subtitle={name}
                    aside={
                      <>
                        {percentageGroup > 0 && <Badge>{Math.round(percentageGroup * 100)}% of bid</Badge>}
                        <span className="font-medium text-ink tabular-nums">
                          {formatQuantityIn(
                            item.projectRevenueItem?.unitOfMeasure?.abbreviation,
                            model?.quantity ?? 0,
                          )}
                        </span>
                      </>
                    }
                    actions={<DeleteBtn model={model} />}
                  />
                )),
              )}
            </List>
          )}
        </LoadedItems>
      </Card>

      {isEditing && (
        <RevenueItemsDialog
          plan={plan}
          planItems={planItems.value ?? []}
          onClose={() => setIsEditing(false)}
        />
      )}
    </>
  );
});
