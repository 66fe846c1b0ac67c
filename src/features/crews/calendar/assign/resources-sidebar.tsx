import { derived } from '@core/reactive/derived';
import { useGrowingList } from '@features/crews/resource-pane/use-growing-list';
import {
  CredentialClassificationPicker,
  EquipmentClassificationPicker,
  LaborClassificationPicker,
} from '@features/record-controls/pickers/classification-pickers';
import { uniq } from '@lib/lists/uniq';
import { Badge } from '@ui/badges/badge';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card, CardBody } from '@ui/cards/card';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { DropTarget } from '@ui/drag/drop-target';
import { SearchInput } from '@ui/inputs/search-input';
import { Switch } from '@ui/inputs/switch';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { Assignments } from './assignments';
import type { CrewMember } from './crew-members';

const KINDS = [
  { value: 'laborer', label: 'Labor' },
  { value: 'equipment', label: 'Equipment' },
];

interface Props {
  assignments: Assignments;
}

/** People and machines that a planner can drag onto plans. Phones have no room for them, and use the list of each requirement. */
export const ResourcesSidebar = observer(function ResourcesSidebar({ assignments }: Props) {
  const { screen } = assignments.props.scheduler.props;

  return (
    <aside
      aria-label="Crews"
      className="sticky top-title-bar max-h-[calc(100dvh-var(--title-bar-height))] w-80 shrink-0 overflow-y-auto py-1 max-lg:hidden print:hidden"
    >
      <Card title="Crews">
        <CardBody className="grid grid-cols-1 gap-2.5">
          <BtnGrp
            aria-label="Kind of resource"
            size="sm"
            enableUnselection
            options={KINDS}
            selected={screen.resourceType}
            onSelect={(kind: string | null) => {
              screen.resourceType = kind ?? '';
              screen.selectedCrewClassification = '';
            }}
          />
          <SearchInput
            size="sm"
            placeholder="Name, ID or classification"
            value={assignments.searchQuery}
            onSearch={(text) => (assignments.searchQuery = text)}
          />
          <Narrowing assignments={assignments} />
          <Switch
            label="Hide those with work"
            value={assignments.isHidingAssigned}
            onChange={(isHiding) => (assignments.isHidingAssigned = isHiding)}
          />
        </CardBody>
        <Members assignments={assignments} />
      </Card>
    </aside>
  );
});

const Narrowing = observer(function Narrowing({ assignments }: Props) {
  const { screen, customerId } = assignments.props.scheduler.props;
  const { resourceType, selectedCrewClassification } = screen;
  const classification = {
    label: 'Classification',
    isLabelHidden: true,
    size: 'sm',
    blankLabel: 'Any classification',
    isClearable: true,
    value: selectedCrewClassification || null,
    onChange: (id: string | null) => (screen.selectedCrewClassification = id ?? ''),
  } as const;

  return (
    <>
      {resourceType === 'laborer' && <LaborClassificationPicker {...classification} />}
      {resourceType === 'equipment' && <EquipmentClassificationPicker {...classification} />}
      {resourceType !== 'equipment' && (
        <CredentialClassificationPicker
          label="Credential"
          isLabelHidden
          size="sm"
          blankLabel="Any credential"
          isClearable
          customerId={customerId}
          value={assignments.credentialId || null}
          onChange={(id: string | null) => (assignments.credentialId = id ?? '')}
        />
      )}
    </>
  );
});

const Members = observer(function Members({ assignments }: Props) {
  const { sources, members, offeredMembers, drag, credentials, absences } = assignments;
  const { shown, more } = useGrowingList(offeredMembers);
  const failed = [...sources, credentials, absences].find(({ errors }) => errors.length > 0);

  if (offeredMembers.length === 0 && sources.some(({ isLoading }) => isLoading))
    return <LoadingRows count={6} />;

  const noneFound =
    members.length === 0 ? 'Add your crew under Laborers, and your machines under Equipment.' : 'None found';

  return (
    <>
      {failed && <FailedPart from={failed} className="m-gutter" />}
      {offeredMembers.length === 0 && !failed && (
        <EmptyState isCompact title={drag.cargo ? 'Nobody suitable is free' : noneFound} />
      )}
      <ul aria-label="People and machines" className="divide-y">
        {shown.map((member) => (
          <MemberRow key={`${member.crewType}/${member.identifier}`} {...{ member, assignments }} />
        ))}
      </ul>
      {more}
    </>
  );
});

const MemberRow = observer(function MemberRow({ member, assignments }: Props & { member: CrewMember }) {
  const { drag } = assignments;
  const [{ nickname, externalId }] = member.resources;
  const key = `${member.crewType}/${member.identifier}`;
  const isAway = derived(() => assignments.isAway(member));
  const hasWork = derived(() => assignments.assignedIdentifiers.has(key));

  return (
    <DropTarget
      as="li"
      drag={drag}
      offer={(cargo) => assignments.dropsOnMember(cargo, member)}
      showsWhenReady
    >
      <Draggable
        drag={drag}
        dragId={key}
        cargo={() => ({ member })}
        className="flex items-center gap-2 px-gutter py-2 hover:bg-hover"
      >
        <div className="min-w-0 grow">
          <p className="truncate font-medium">{nickname}</p>
          <div className="text-xs text-ink-muted">
            <Facts of={uniq([...member.resources.map((each) => each.classificationName), externalId])} />
          </div>
        </div>
        {isAway && <Badge tone="yellow">Away</Badge>}
        {hasWork && <Badge variant="quiet">Has work</Badge>}
        <DragHandle label={nickname ?? 'Unnamed'} />
      </Draggable>
    </DropTarget>
  );
});
