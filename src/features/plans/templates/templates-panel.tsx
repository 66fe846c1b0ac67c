import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import type { Drag } from '@ui/drag/drag';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { Checkbox } from '@ui/inputs/checkbox';
import { SearchInput } from '@ui/inputs/search-input';
import { MultiSelect } from '@ui/selects/multi-select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { TemplatePlan } from './records/template-list';
import { buildGroups, GROUPINGS, isGroupingKey, type TemplateGroup } from './template-groups';
import { type TemplatesPanelProps, TemplatesPanelState } from './templates-panel-state';

const GROUPING_OPTIONS = Object.keys(GROUPINGS)
  .filter(isGroupingKey)
  .map((value) => ({ value, label: GROUPINGS[value].label }));

interface Dragging<Cargo> {
  drag: Drag<Cargo>;
  /** Returns the cargo for the templates that the user drags. */
  cargoOf: (templateIds: readonly string[]) => Cargo;
}

interface Props<Cargo> extends TemplatesPanelProps, Dragging<Cargo> {
  onUse: (templateIds: readonly string[]) => void;
}

/** Lists an organization's templates in nested groups. The user can choose single templates or a whole group. */
export const TemplatesPanel = observer(function TemplatesPanel<Cargo>({
  drag,
  cargoOf,
  onUse,
  ...props
}: Props<Cargo>) {
  const state = useViewState(TemplatesPanelState, props);
  const { selectedTemplateIds, grouping } = state;

  return (
    <Card
      title="Templates"
      subtitle={
        <>
          Tick some<span className="max-lg:hidden touch:hidden">, or drag one onto a day</span>
        </>
      }
    >
      <CardBody className="flex flex-col gap-2">
        <SearchInput
          size="sm"
          placeholder="Search templates"
          value={state.query}
          onSearch={(text) => (state.query = text)}
        />
        <MultiSelect
          size="sm"
          label="Group by"
          options={GROUPING_OPTIONS}
          value={grouping}
          onChange={(keys) => (state.grouping = keys)}
        />
      </CardBody>

      <LoadedItems
        from={state.fetchJobProductionPlanTemplatesTask}
        items={state.templates}
        empty={{
          isCompact: true,
          title: state.query ? 'No template matches' : 'No templates for these days',
        }}
      >
        {(templates) => (
          <CardBody className="max-h-[50vh] overflow-y-auto">
            <Members {...{ state, drag, cargoOf, templates }} groups={buildGroups(templates, grouping)} />
          </CardBody>
        )}
      </LoadedItems>

      {selectedTemplateIds.length > 0 && (
        <CardBody className="flex justify-end gap-2">
          <Btn size="sm" variant="ghost" onClick={state.resetSelectedTemplateIds}>
            Clear
          </Btn>
          <Btn size="sm" icon="calendar" onClick={() => onUse(selectedTemplateIds)}>
            Plan {selectedTemplateIds.length} on…
          </Btn>
        </CardBody>
      )}
    </Card>
  );
});

interface MembersProps<Cargo> extends Dragging<Cargo> {
  state: TemplatesPanelState;
  templates: readonly TemplatePlan[];
  groups: readonly TemplateGroup[];
}

const Members = observer(function MemberList<Cargo>(props: MembersProps<Cargo>): ReactNode {
  const { state, drag, cargoOf, templates, groups } = props;
  const chosen = state.selectedTemplateIds;

  function groupRow(group: TemplateGroup) {
    const ids = group.templates.map(({ id }) => id);
    const chosenCount = ids.filter((id) => chosen.includes(id)).length;

    return (
      <li key={group.groupName} className="flex flex-col gap-1">
        <Checkbox
          label={group.groupName}
          value={chosenCount === ids.length}
          isIndeterminate={chosenCount > 0 && chosenCount < ids.length}
          onChange={() => state.toggleTemplates(ids)}
        />
        <div className="ml-2 border-l pl-2">
          <Members {...{ state, drag, cargoOf }} templates={group.templates} groups={group.groups} />
        </div>
      </li>
    );
  }

  function templateRow({ id, label, summary }: TemplatePlan) {
    const isChosen = chosen.includes(id);

    return (
      <Draggable
        key={id}
        as="li"
        drag={drag}
        dragId={`template-${id}`}
        cargo={() => cargoOf(isChosen ? chosen : [id])}
        className="flex items-start justify-between gap-1 rounded-control border bg-surface p-2 wrap-anywhere"
      >
        <Checkbox
          label={label}
          hint={summary}
          value={isChosen}
          onChange={() => state.toggleTemplates([id])}
        />
        <DragHandle label={`template ${label}`} />
      </Draggable>
    );
  }

  return (
    <ul className="flex flex-col gap-1.5">
      {groups.length > 0 ? groups.map(groupRow) : templates.map(templateRow)}
    </ul>
  );
});
