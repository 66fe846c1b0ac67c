import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { sortBy } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import { LinkList } from './link-list';

export const ProjectTruckers = observer(function ProjectTruckers({ projectId }: { projectId: string }) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const { isMemberOfBranch } = useService(SessionUser);

  const load = useComputedTask(projectId, function* (project) {
    return yield* queryAll.perform('project-trucker', { filter: { project }, include: 'trucker,project' });
  });
  const createTask = useTask({ policy: 'enqueue' }, function* (truckerId: string) {
    yield* trySave(store.create('project-trucker', { projectId, truckerId }), undefined, {
      include: 'trucker,project',
    });
  });

  const links = store
    .peekAll('project-trucker')
    .filter((link) => link.projectId === projectId && isListed(link));

  return (
    <LinkList
      title="Truckers"
      icon="trucker"
      about="Add the truckers that may work on the project."
      from={load}
      links={sortBy(links, (link) => link.trucker?.companyName)}
      nameOf={(link) => link.trucker?.companyName ?? 'Unnamed trucker'}
      isRemovable={() => isMemberOfBranch}
      setting={isMemberOfBranch ? (link) => <PayrollExemption link={link} /> : undefined}
      adder={
        isMemberOfBranch && (
          <TruckerPicker
            label="Add a trucker"
            isLabelHidden
            blankLabel="Add a trucker"
            value={null}
            isDisabled={createTask.isRunning}
            only={({ id }) => links.every((link) => link.truckerId !== id)}
            onChange={createTask.start}
          />
        )
      }
    />
  );
});

/** Saved at once, so that leaving the page loses no change. */
const PayrollExemption = observer(function PayrollExemption({ link }: { link: RecordOf<'project-trucker'> }) {
  return (
    <Checkbox
      {...useAutosaveField(link, 'isExcludedFromTimeCardPayrollCertificationRequirements', {
        label: 'Needs no payroll certification',
      })}
    />
  );
});
