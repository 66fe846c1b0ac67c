import { VerticalList, VerticalListLink } from '@spare/navigation/vertical-list';
import { useState } from 'react';
import { Avatar } from '../badges/avatar';
import { Btn } from '../buttons/btn';
import { Card, CardBody } from '../cards/card';
import { CardCell, CardCells } from '../cards/card-cells';
import { CardRow } from '../cards/card-row';
import { CardViewSwitch } from '../cards/card-view-switch';
import { CURRENT_SCREEN, OTHER_SCREEN, SAMPLE_PLANS, sampleLoad } from '../gallery/samples';
import { Specimen } from '../gallery/specimen';
import { List } from '../lists/list';
import { ListItem } from '../lists/list-item';
import { LoadedList } from '../lists/loaded-list';
import { ProgressBar } from '../loading/progress-bar';
import { NavTab, NavTabs } from '../navigation/nav-tabs';
import { TextLink } from '../navigation/text-link';
import { MenuItem } from '../overlays/menu';
import { StatusBadge } from '../status/status-badge';
import { ModeBar } from './mode-bar';
import { PageLayout } from './page-layout';
import { RecordPage } from './record-page';

const FRAME = 'border-y max-md:-mx-4 md:rounded-card md:border';

export function ListScreen() {
  return (
    <Specimen title="A list screen" layout="bare" className={FRAME}>
      <PageLayout
        title="Plans"
        subtitle="Northern Division"
        icon="job-production-plan"
        actions={
          <Btn variant="primary" icon="plus">
            New Plan
          </Btn>
        }
      >
        <LoadedList from={sampleLoad({ value: SAMPLE_PLANS })} empty={{ title: 'No plans yet' }}>
          {(plan) => (
            <ListItem
              link={OTHER_SCREEN}
              title={plan.name}
              subtitle={plan.customer}
              aside={<StatusBadge status={plan.status} />}
            />
          )}
        </LoadedList>
      </PageLayout>
    </Specimen>
  );
}

const CREW = (
  <Card title="Crew">
    <List>
      <ListItem leading={<Avatar name="Dana Whitlock" />} title="Dana Whitlock" subtitle="Planner" />
      <ListItem leading={<Avatar name="Marcus Oyelaran" />} title="Marcus Oyelaran" subtitle="Foreman" />
    </List>
  </Card>
);

const TABS = (
  <NavTabs aria-label="Plan">
    <NavTab link={CURRENT_SCREEN} label="Overview" />
    <NavTab link={OTHER_SCREEN} label="Shifts" count={14} />
  </NavTabs>
);

export function RecordScreen() {
  return (
    <Specimen title="A record's screen" layout="bare" className={FRAME}>
      <RecordPage
        from={sampleLoad({ value: SAMPLE_PLANS[0] })}
        title="Plan"
        tabs={TABS}
        header={(plan) => ({
          title: plan.name,
          subtitle: 'Tuesday, June 9 · 6:30 AM',
          status: <StatusBadge status={plan.status} />,
          aside: CREW,
          menu: <MenuItem icon="copy">Duplicate</MenuItem>,
          actions: (
            <>
              <Btn icon="edit">Edit</Btn>
              <Btn variant="primary">Complete</Btn>
            </>
          ),
        })}
      >
        {(plan) => (
          <>
            <Card>
              <CardCells>
                <CardCell label="Tons placed" hint={`of ${plan.tons} planned`}>
                  815
                </CardCell>
                <CardCell label="Trucks">14</CardCell>
                <CardCell label="Cycle time" tone="orange" hint="6 min over plan">
                  52 min
                </CardCell>
              </CardCells>
              <CardBody>
                <ProgressBar label="Production" value={815} max={1240} />
              </CardBody>
            </Card>

            <Card title="Details">
              <CardRow label="Customer">
                <TextLink {...OTHER_SCREEN}>{plan.customer}</TextLink>
              </CardRow>
              <CardRow label="Material">HMA Surface, Mix D, N70</CardRow>
              <CardRow label="Notes" />
            </Card>
          </>
        )}
      </RecordPage>
    </Specimen>
  );
}

const VIEWS = [
  { value: 'list', label: 'List' },
  { value: 'table', label: 'Table' },
];

export function WaysAround() {
  const [view, setView] = useState('list');

  return (
    <Specimen
      title="A column of links, a card with several views, and a mode"
      layout="bare"
      className="md:grid-cols-[12rem_1fr]"
    >
      <VerticalList>
        <VerticalListLink link={CURRENT_SCREEN} icon="job-production-plan" label="Overview" />
        <VerticalListLink link={OTHER_SCREEN} icon="truck" label="Shifts" count={14} />
      </VerticalList>

      <div className="grid grid-cols-1 gap-4">
        <Card title="Shifts">
          <CardViewSwitch aria-label="View" options={VIEWS} selected={view} onSelect={setView} />
          <CardBody>Fourteen shifts, as a {view}.</CardBody>
        </Card>
        {/* This box keeps the bar from floating over the card. */}
        <div>
          <ModeBar label="Selection" onDone={() => {}}>
            2 selected
            <Btn icon="copy">Duplicate</Btn>
          </ModeBar>
        </div>
      </div>
    </Specimen>
  );
}
