import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { ActualsTable } from '@features/projects/actuals/actuals-table';
import { ClassificationSelect } from '@features/projects/classifications/classification-select';
import { joinPresent } from '@lib/text/join';
import { sortProjectPhaseRevenueItems } from '@records/project-items/item-order';
import { Card } from '@ui/cards/card';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loadPhaseTree } from '../project-phases';

export const CostItemChecksumView = observer(function CostItemChecksumView() {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const [resourceId, setResourceId] = useState<string | null>(null);

  const phases = useComputedTask(useParam('project_id'), (project) => loadPhaseTree(queryAll, project));
  const items = mapLoadable(phases, (loaded) =>
    sortProjectPhaseRevenueItems(loaded.flatMap((phase) => phase.projectPhaseRevenueItems)),
  );

  return (
    <PageLayout
      title="Cost Item Actuals"
      subtitle="Every recorded cost, and the time sheet, time card or ticket that it came from"
      icon="project-actuals"
      width="full"
      toolbar={
        <ClassificationSelect
          label="Resource"
          isLabelHidden
          blankLabel="All resources"
          className="w-full sm:w-64"
          modelName="project-resource-classification"
          isClearable
          value={resourceId}
          onChange={setResourceId}
        />
      }
    >
      <LoadedItems from={items} empty={{ icon: 'project-actuals', title: 'No phase has a revenue item yet' }}>
        {(shown) => (
          <div className="grid grid-cols-1 gap-4">
            {shown.map((item) => (
              <Card
                key={item.id}
                title={joinPresent([item.projectPhase?.name, item.projectRevenueItem?.label], ' · ')}
              >
                <ActualsTable
                  label={joinPresent(['Costs of', item.projectRevenueItem?.name])}
                  costItems={item.projectPhaseCostItems}
                  costItemActuals={item.projectPhaseRevenueItemActuals.flatMap(
                    (actual) => actual.projectPhaseCostItemActuals,
                  )}
                  resourceClassification={store.peek('project-resource-classification', resourceId)}
                />
              </Card>
            ))}
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
