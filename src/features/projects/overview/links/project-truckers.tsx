import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { canWork } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import { LinkList } from './link-list';
import { useProjectLinks } from './use-project-links';

const QUERY = { include: 'trucker,project' };

export const ProjectTruckers = observer(function ProjectTruckers({ projectId }: { projectId: string }) {
  const { isMemberOfBranch } = useService(SessionUser);
  const { load, links, adderProps } = useProjectLinks('project-trucker', projectId, QUERY, (truckerId) => ({
    projectId,
    truckerId,
  }));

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
            {...adderProps}
            label="Add a trucker"
            blankLabel="Add a trucker"
            only={(trucker) => canWork(trucker) && links.every((link) => link.truckerId !== trucker.id)}
          />
        )
      }
    />
  );
});

/** Edits whether the trucker needs a payroll certification. It saves at once. */
const PayrollExemption = observer(function PayrollExemption({ link }: { link: RecordOf<'project-trucker'> }) {
  return (
    <Checkbox
      {...useAutosaveField(link, 'isExcludedFromTimeCardPayrollCertificationRequirements', {
        label: 'Needs no payroll certification',
      })}
    />
  );
});
