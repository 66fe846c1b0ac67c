import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { SegmentDialog } from './segment-dialog';
import type { SegmentSource } from './segment-form';
import { SegmentList } from './segment-list';
import { SegmentRow } from './segment-row';

export const SegmentsCard = observer(function SegmentsCard({ plan }: PlanEditorProps) {
  const list = useViewState(SegmentList, { plan });
  const [editing, setEditing] = useState<SegmentSource | null>(null);
  const { totalTonnage, totalDuration } = plan.rundownSegments;

  return (
    <>
      <Card
        title="Segments"
        subtitle={
          totalDuration > 0 &&
          `${formatNumber(totalTonnage)} tons in ${formatHoursMinutes(Math.round(totalDuration))}`
        }
        shouldAnimate={false}
      >
        <LoadedList
          aria-label="Segments"
          from={list.source}
          items={list.segments}
          empty={{
            title: 'No segments yet',
            description: 'Divide the day into stretches of production and pauses, worked one after another.',
            isCompact: true,
          }}
        >
          {(segment) => <SegmentRow segment={segment} list={list} onEdit={() => setEditing({ segment })} />}
        </LoadedList>

        <CardBody className="flex flex-wrap items-center gap-2">
          {list.isBulkChanging ? (
            <BulkCostCodeChange plan={plan} list={list} />
          ) : (
            <>
              <Btn size="sm" icon="plus" onClick={() => setEditing({})}>
                Add Segment
              </Btn>
              <Btn size="sm" icon="pause" onClick={() => setEditing({ isPause: true })}>
                Add Pause
              </Btn>
              {list.segments.length > 1 && (
                <Btn
                  variant="ghost"
                  size="sm"
                  icon="cost-code"
                  className="sm:ml-auto"
                  onClick={() => (list.isBulkChanging = true)}
                >
                  Change Cost Codes
                </Btn>
              )}
            </>
          )}
        </CardBody>
      </Card>

      {editing && <SegmentDialog plan={plan} {...editing} onClose={() => setEditing(null)} />}
    </>
  );
});

const BulkCostCodeChange = observer(function BulkCostCodeChange({
  plan,
  list,
}: PlanEditorProps & { list: SegmentList }) {
  const links = useService(PlanParts).costCodes(plan.id);
  const count = list.selectedSegments.length;

  return (
    <>
      <SelectAllBox selection={list.selection} items={list.segments} label="All" />
      <Select<string>
        label="New cost code"
        isLabelHidden
        blankLabel="New cost code"
        size="sm"
        className="min-w-0 grow basis-48"
        options={idOptions(compact(links.value?.map((link) => link.costCode)), 'label')}
        emptyText="Add a cost code to the plan first."
        {...loadingProps(links)}
        value={list.selectedCostCodeId}
        onChange={(id) => (list.selectedCostCodeId = id)}
      />
      <Btn variant="ghost" size="sm" onClick={list.endBulkChange}>
        Cancel
      </Btn>
      <Btn
        variant="primary"
        size="sm"
        isDisabled={count === 0 || !list.selectedCostCodeId}
        isPending={list.confirmCostCodeChangeTask.isRunning}
        onClick={list.confirmCostCodeChangeTask.start}
      >
        Change {countOf(count, 'Segment')}
      </Btn>
    </>
  );
});
