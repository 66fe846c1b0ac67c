import { CircleIcon } from '../badges/circle-icon';
import { Btn } from '../buttons/btn';
import { Card } from '../cards/card';
import { OTHER_SCREEN, SAMPLE_PLANS, sampleLoad } from '../gallery/samples';
import { Specimen } from '../gallery/specimen';
import { MenuItem } from '../overlays/menu';
import { StatusBadge } from '../status/status-badge';
import { Facts } from '../text/facts';
import { Property } from '../text/property';
import { List } from './list';
import { ListItem } from './list-item';
import { ListSection } from './list-section';
import { LoadedList } from './loaded-list';

type Plans = typeof SAMPLE_PLANS;

const EMPTY = {
  icon: 'job-production-plan',
  title: 'No plans yet',
  description: 'A plan says what a job needs on one day: material, trucks and crew.',
  action: <Btn icon="plus">New Plan</Btn>,
} as const;

const LOADS = {
  loading: sampleLoad<Plans>({ isLoading: true }),
  paged: { ...sampleLoad({ value: SAMPLE_PLANS }), hasMore: true, isLoadingMore: false, loadMore: () => {} },
  empty: sampleLoad<Plans>({ value: [] }),
  failed: sampleLoad<Plans>({ errors: [{ status: '503', detail: 'The request took too long.' }] }),
};

export function ListsGallery() {
  return (
    <>
      <Specimen title="Rows" layout="bare">
        <List>
          <ListSection title="Today" summary="3 shifts" isCollapsible>
            <ListItem
              link={OTHER_SCREEN}
              leading={<CircleIcon icon="truck" />}
              title="Route 47 resurfacing"
              subtitle={<Facts of={['24-1180', 'Halvorsen Paving']} />}
              aside={<StatusBadge status="accepted" />}
              menu={<MenuItem>Reassign</MenuItem>}
            >
              <div className="flex flex-wrap gap-x-4 text-ink-muted">
                <Property icon="driver" value="Marcus Oyelaran" />
                <Property icon="trailer" value={null} />
              </div>
            </ListItem>
            <ListItem
              title="Millbrook school lot"
              subtitle="No driver yet"
              tone="orange"
              actions={<Btn>Assign</Btn>}
            />
            <ListItem title="Depot Street patching" isSelected onClick={() => {}} aside="64 tons" />
          </ListSection>
          <ListSection title="Tomorrow" isCollapsible isInitiallyCollapsed>
            <ListItem title="Airport taxiway C" />
          </ListSection>
        </List>
      </Specimen>

      <Specimen title="Large rows, with their asides below" layout="bare">
        <List size="lg" format="stacked">
          {SAMPLE_PLANS.map((plan) => (
            <ListItem key={plan.id} title={plan.name} subtitle={plan.customer} aside={`${plan.tons} tons`} />
          ))}
        </List>
      </Specimen>

      <Specimen title="Loading, paged, empty and failed" layout="bare" className="lg:grid-cols-2">
        {Object.entries(LOADS).map(([name, load]) => (
          <LoadedList key={name} from={load} empty={EMPTY} autoLoadLimit={0} shouldAnimate showIndex>
            {(plan) => <ListItem title={plan.name} subtitle={plan.customer} aside={`${plan.tons} tons`} />}
          </LoadedList>
        ))}

        <Card title="Empty, in a card">
          <LoadedList from={LOADS.empty} empty={{ title: 'No plans yet', action: EMPTY.action }}>
            {(plan) => <ListItem title={plan.name} />}
          </LoadedList>
        </Card>
      </Specimen>
    </>
  );
}
