import { useService } from '@core/services/use-service';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { plannedMaterials } from '@records/plans/materials/planned-materials';
import { Switch } from '@ui/inputs/switch';
import { Select } from '@ui/selects/select';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { signedTons } from './chart/load-out-layout';
import type { LoadOut, LoadOutJob } from './load-out';
import { type MaterialTreeRow, materialTreeRows } from './material-tree-rows';

interface Props {
  loadOut: LoadOut;
  jobs: readonly LoadOutJob[];
}

const WHOLE = { precision: 0 };

const UNKNOWN_TYPE = {
  baseQualifiedName: '',
  fullyQualifiedName: '',
  shortNameForPlantView: 'Other material',
};

/** Compares the materials that the day's plans take from the plant or deliver there with the tons hauled so far. */
export const PlanMaterials = observer(function PlanMaterials({ loadOut, jobs }: Props) {
  const [base, setBase] = useState<string | null>(null);
  const [isDueOnly, setIsDueOnly] = useState(false);
  const now = useService(Clock).now();
  const siteId = loadOut.props.site.id;

  const planned = isDueOnly
    ? loadOut
        .loads('plannedMaterialTransactions')
        .filter((load) => new Date(load.at) <= now)
        .map((load) => ({
          materialType: loadOut.typeOf(load.material_type_id),
          signedQuantity: signedTons(load),
        }))
    : jobs
        .flatMap(({ plan }) => plannedMaterials(plan))
        .filter(({ materialSiteId }) => materialSiteId === siteId)
        .map(({ materialType, signedTons }) => ({ materialType, signedQuantity: signedTons }));

  const loads = loadOut.loads('actualMaterialTransactions');
  // A material that was hauled without a plan, or before it was due, needs a row, too.
  const hauled = uniq(loads.map((load) => load.material_type_id)).map((id) => ({
    materialType: loadOut.typeOf(id) ?? { ...UNKNOWN_TYPE, id: String(id) },
    signedQuantity: 0,
  }));
  const known = [...planned, ...hauled].flatMap(({ materialType, signedQuantity }) =>
    materialType ? { materialType, signedQuantity } : [],
  );
  const bases = uniq(compact(known.map(({ materialType }) => materialType.baseQualifiedName)));
  const rows = materialTreeRows(
    known.filter(({ materialType }) => !base || materialType.baseQualifiedName === base),
    loads,
  );

  return (
    <DataTable<MaterialTreeRow>
      title="Materials"
      isExportable
      rows={rows}
      rowKey={({ key }) => key}
      emptyText="No materials planned"
      actions={
        <>
          <Switch label="Due by Now" value={isDueOnly} onChange={setIsDueOnly} />
          <Select
            label="Base material"
            isLabelHidden
            isClearable
            size="sm"
            blankLabel="All materials"
            className="w-44"
            options={bases.map((name) => ({ value: name, label: name }))}
            value={base}
            selectedLabel={base}
            onChange={(name: string | null) => setBase(name)}
          />
        </>
      }
      columns={[
        {
          header: 'Material',
          cell: (row) => (
            <span className={row.isTopLevel ? 'font-medium' : 'pl-4'}>{row.materialTypeName}</span>
          ),
        },
        { header: 'Planned tons', type: 'number', value: (row) => row.signedQuantity, format: WHOLE },
        { header: 'Hauled tons', type: 'number', value: (row) => row.acceptedQuantity, format: WHOLE },
      ]}
    />
  );
});
