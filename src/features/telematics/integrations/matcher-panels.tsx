import { useGrowingList } from '@features/crews/resource-pane/use-growing-list';
import { formatKey } from '@lib/labels/key-labels';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { DropTarget } from '@ui/drag/drop-target';
import { SearchInput } from '@ui/inputs/search-input';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { Mapping } from './matchers';
import type { Matching } from './matching';

/** Lists the branch's own resources without a match. The user drags them onto a provider's record. */
export const UnmatchedResources = observer(function UnmatchedResources({ matching }: { matching: Matching }) {
  const { shown, more } = useGrowingList(matching.filteredUnmatchedResources);

  return (
    <Card
      title="Not Matched Yet"
      subtitle={<span className="max-lg:hidden touch:hidden">Drag each onto its match</span>}
    >
      <CardBody>
        <SearchInput
          size="sm"
          placeholder="Number or name"
          value={matching.filterQuery}
          onSearch={(text) => (matching.filterQuery = text)}
        />
      </CardBody>
      {shown.length === 0 && (
        <EmptyState isCompact title={matching.filterQuery ? 'None found' : 'Everything is matched'} />
      )}
      <div
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the list must scroll by keyboard too
        tabIndex={0}
        className="max-h-72 overflow-y-auto focus-inset lg:max-h-[70dvh]"
      >
        <ul aria-label="Not matched yet" className="divide-y">
          {shown.map((resource) => (
            <Draggable
              as="li"
              key={`${resource.kind}-${resource.id}`}
              drag={matching.drag}
              dragId={`${resource.kind}-${resource.id}`}
              cargo={() => resource}
              className="flex items-center gap-2 px-gutter py-2 hover:bg-hover"
            >
              <div className="min-w-0 grow">
                <p className="truncate font-medium">{resource.label || 'Unnamed'}</p>
                <div className="text-xs text-ink-muted">
                  <Facts of={[formatKey(resource.kind), resource.owner]} />
                </div>
              </div>
              <DragHandle label={resource.label || 'Unnamed'} />
            </Draggable>
          ))}
        </ul>
        {more}
      </div>
    </Card>
  );
});

/**
 * A provider's record, with the resources that match it. The user can drop a resource on it, or press it and pick one from a
 * list.
 */
export const MappingRow = observer(function MappingRow(props: { mapping: Mapping; matching: Matching }) {
  const { mapping, matching } = props;
  const { matcher } = matching.props;
  const name = matcher.nameOf(mapping) || 'Unnamed';
  const matches = matching.matchesOf(mapping);

  return (
    <DropTarget
      as="li"
      drag={matching.drag}
      offer={(resource) => matching.dropsOn(mapping, resource)}
      className="flex flex-wrap items-center gap-x-3 gap-y-1.5 px-gutter py-2"
    >
      <div className="min-w-0 flex-1 basis-40">
        <p className="font-medium wrap-anywhere">
          {name} {matcher.activeFlagOf?.(mapping) === 'false' && <Badge>Inactive</Badge>}
        </p>
        <div className="text-xs wrap-anywhere text-ink-muted">
          <Facts
            of={uniq([mapping.trucker?.companyName, ...compact(matcher.aboutOf(mapping)).map(String)])}
          />
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1.5">
        {matches.map(({ kind, label }) => (
          <Btn
            key={kind}
            size="sm"
            variant="soft"
            icon="times"
            aria-label={`Unmatch ${kind} ${label} from ${name}`}
            isPending={mapping.saveTask.isRunning}
            onClick={() => matching.match(mapping, kind, null)}
          >
            {matcher.kinds.length > 1 ? `${formatKey(kind)} ${label}` : label}
          </Btn>
        ))}
        <PopoverPanel
          aria-label={`Match ${name}`}
          className="w-64"
          trigger={
            <Btn size="sm" aria-label={`Match ${name}`}>
              Match…
            </Btn>
          }
        >
          {(close) => (
            <div className="grid gap-3">
              {matcher.kinds.map((kind) => (
                <Select
                  key={kind}
                  label={formatKey(kind)}
                  options={matching.unmatchedResources
                    .filter((resource) => resource.kind === kind)
                    .map(({ id, label, owner }) => ({ value: id, label, description: owner }))}
                  value={null}
                  blankLabel={matches.find((match) => match.kind === kind)?.label ?? 'Not matched'}
                  onChange={(id) => {
                    close();
                    matching.match(mapping, kind, id);
                  }}
                />
              ))}
            </div>
          )}
        </PopoverPanel>
      </div>
    </DropTarget>
  );
});
