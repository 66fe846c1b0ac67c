import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { BaseModel } from '@data/records/base-model';
import { referenceTo } from '@data/server/reference-to';
import { formatPeriod } from '@features/people/certifications/format-period';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

/** Lists the certifications that a record requires of its truckers. A row opens the nearest `certification-requirements.show`. */
export const CertificationRequirementList = observer(function CertificationRequirementList({
  requiredBy,
}: {
  requiredBy: BaseModel;
}) {
  const queryAll = useService(QueryAll);
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const owner = referenceTo({ type: requiredBy.recordSchema.resource, id: requiredBy.id });

  const requirements = useComputedTask(owner, () =>
    queryAll.perform('certification-requirement', {
      filter: { 'required-by': owner },
      include: 'certification-type,required-by',
      only: ({ requiredById: id, requiredByModelName: type }) => referenceTo({ type, id }) === owner,
    }),
  );

  return (
    <LoadedList
      aria-label="Certification requirements"
      from={requirements}
      empty={{
        icon: 'list-check',
        title: 'No certifications are required',
        description: 'Add a requirement to ask truckers for a type of certification.',
      }}
    >
      {(requirement) => (
        <ListItem
          link={{
            to: '~certification-requirements.show',
            params: { certification_requirement_id: requirement.id },
          }}
          title={requirement.certificationType?.name}
          aside={formatPeriod(requirement.periodStart, requirement.periodEnd, zone)}
        />
      )}
    </LoadedList>
  );
});
