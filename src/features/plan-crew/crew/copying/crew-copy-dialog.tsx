import { useViewState } from '@core/views/use-view-state';
import { CREW_VIEWS, type CrewView } from '@features/plans/roster/read-only-crew';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { activeHolderOf } from '../plan-crew';
import { CrewCopy, type CrewCopyProps } from './crew-copy';
import { sourceSummary, sourceTitle } from './source-plans';
import { SourceSearch } from './source-search';

const MODES = [
  { value: false, label: 'Add Requirements' },
  { value: true, label: 'Fill Open Ones' },
] as const;

const OPTIONS = [
  ['isCopyingTimings', 'Copy start and end times, relative to the start at the job site'],
  ['skipExistingAssignments', 'Fill open positions first, and add only what is missing'],
  ['isValidatingOverlapping', 'Refuse double bookings'],
] as const;

export const CrewCopyDialog = observer(function CrewCopyDialog(props: CrewCopyProps) {
  const copy = useViewState(CrewCopy, props);
  const { source, importOnlyAssignments, isWorking } = copy;

  const [verb, count, task] = importOnlyAssignments
    ? ['Assign', copy.proposalsToApply.length, copy.applyAssignmentsTask]
    : ['Copy', copy.crewRequirementsToCopy.length, copy.copyRequirementsTask];

  return (
    <Dialog
      title="Copy Crew"
      description={
        source ? `From ${sourceTitle(source)}\n${sourceSummary(source)}` : 'Choose the plan to copy from.'
      }
      onClose={() => isWorking || props.onClose()}
      actions={
        source && (
          <>
            <Btn isDisabled={isWorking} onClick={() => copy.selectSource(null)}>
              Choose Another Plan
            </Btn>
            <Btn
              variant="primary"
              isDisabled={count === 0 && !isWorking}
              isPending={isWorking}
              onClick={task.start}
            >
              {verb} {countOf(count, 'Requirement')}
            </Btn>
          </>
        )
      }
    >
      <div hidden={Boolean(source)}>
        <SourceSearch
          plan={props.plan}
          targets={copy.targets}
          onSelect={(chosen) => copy.selectSource(chosen)}
        />
      </div>

      {source && (
        <div className="flex flex-col gap-3">
          <div className="flex flex-wrap justify-between gap-2">
            {copy.targets.length === 1 && (
              <BtnGrp<boolean>
                aria-label="What to take"
                size="sm"
                options={MODES}
                selected={importOnlyAssignments}
                onSelect={(isOnly: boolean) => (copy.importOnlyAssignments = isOnly)}
              />
            )}
            <BtnGrp
              aria-label="Kind of requirement"
              size="sm"
              options={CREW_VIEWS}
              selected={copy.kind}
              onSelect={(kind: CrewView) => (copy.kind = kind)}
            />
          </div>

          {importOnlyAssignments ? <Proposals copy={copy} /> : <Requirements copy={copy} />}
          <ServerErrors errors={task.serverErrors} />
        </div>
      )}
    </Dialog>
  );
});

const Requirements = observer(function Requirements({ copy }: { copy: CrewCopy }) {
  return (
    <>
      <List aria-label="Requirements to copy" size="xs">
        {copy.offered.map((requirement) => (
          <ListItem key={requirement.clientId} aside={activeHolderOf(requirement)?.nickname ?? 'Unassigned'}>
            <Checkbox
              label={requirement.classificationName ?? 'Unclassified'}
              value={copy.isChosen(requirement)}
              onChange={() => copy.toggle(requirement)}
            />
          </ListItem>
        ))}
      </List>

      {OPTIONS.map(([name, label]) => (
        <Checkbox key={name} label={label} value={copy[name]} onChange={(isOn) => (copy[name] = isOn)} />
      ))}
    </>
  );
});

const Proposals = observer(function Proposals({ copy }: { copy: CrewCopy }) {
  if (copy.proposals.length === 0)
    return <EmptyState isCompact title="This plan has no requirements to fill" />;

  return (
    <List aria-label="Proposed assignments" size="xs">
      {copy.proposals.map(({ requirement, form, proposed }) => (
        <ListItem
          key={requirement.clientId}
          aside={
            form.isChanged
              ? proposed?.nickname
              : requirement.resource
                ? joinPresent(['Keeps', requirement.resource.nickname])
                : 'No match'
          }
        >
          <Checkbox
            label={requirement.classificationName ?? 'Unclassified'}
            isDisabled={!form.isChanged}
            value={form.isChanged && copy.isChosen(requirement)}
            onChange={() => copy.toggle(requirement)}
          />
          <ServerErrors errors={form.serverErrors} className="mt-2" />
        </ListItem>
      ))}
    </List>
  );
});
