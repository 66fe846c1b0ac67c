import { formatJobName } from '@lib/labels/job-labels';
import type { Maybe } from '@lib/values/presence';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

interface PlanWithRequirements {
  readonly jobName: Maybe<string>;
  readonly jobNumber: Maybe<string>;
  readonly jobProductionPlanMaterialTypes: readonly {
    readonly materialSiteId: Maybe<string>;
    readonly materialType: Maybe<{ readonly displayName?: Maybe<string> }>;
    readonly jobProductionPlanMaterialTypeQualityControlRequirements: readonly {
      readonly id: string;
      readonly note: Maybe<string>;
      readonly qualityControlClassification: Maybe<{ readonly name: Maybe<string> }>;
    }[];
  }[];
}

interface Props {
  plans: readonly PlanWithRequirements[];
  materialSiteId: string;
}

/** Lists what the plans require of the plant's quality control. */
export const QualityRequirements = observer(function QualityRequirements({ plans, materialSiteId }: Props) {
  const rows = plans.flatMap((plan) =>
    plan.jobProductionPlanMaterialTypes
      .filter((material) => material.materialSiteId === materialSiteId)
      .flatMap((material) =>
        material.jobProductionPlanMaterialTypeQualityControlRequirements.map((requirement) => ({
          id: requirement.id,
          job: formatJobName(plan),
          material: material.materialType?.displayName,
          requirement: requirement.qualityControlClassification?.name,
          note: requirement.note,
        })),
      ),
  );
  if (rows.length === 0) return null;

  return (
    <DataTable
      title="Quality Control"
      rows={rows}
      columns={[
        { header: 'Job', value: (row) => row.job },
        { header: 'Material', value: (row) => row.material },
        { header: 'Requirement', value: (row) => row.requirement },
        { header: 'Note', value: (row) => row.note, className: 'min-w-32 whitespace-normal' },
      ]}
    />
  );
});
