import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { canWork } from '@lib/hauling/who-can-work';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { MaterialForm } from './material-form';

const INCLUDE = [
  'supply-material-sites',
  'dump-material-sites',
  'parent-material-type',
  'material-supplier',
].map((name) => `material-type.${name}`);

interface Props {
  projectId: string;
  form: MaterialForm;
}

/** A short cut that fills in one of the project's material types, and a site that handles it. */
export const ProjectMaterials = observer(function ProjectMaterials({ projectId, form }: Props) {
  const queryAll = useService(QueryAll);

  const materialTypes = useComputedTask(projectId, function* (project) {
    const links = yield* queryAll.perform('project-material-type', { filter: { project }, include: INCLUDE });

    return compact(links.map((link) => link.materialType));
  });

  // A project may have listed its materials long ago.
  const offered = (materialTypes.value ?? []).filter(
    (type) => !type.isArchived && !form.isUnavailable(type.id),
  );
  const options = offered.flatMap((type) => {
    const sites = uniq([...type.supplyMaterialSites, ...type.dumpMaterialSites]).filter(canWork);

    return (sites.length > 0 ? sites : [null]).map((site) => ({
      value: { typeId: type.id, siteId: site?.id },
      label: type.displayName || type.name || 'Material',
      description: site?.name,
    }));
  });

  if (options.length === 0 && materialTypes.errors.length === 0) return null;

  return (
    <Select<(typeof options)[number]['value']>
      label="Materials of the project"
      blankLabel="Start from one"
      options={options}
      {...loadingProps(materialTypes)}
      value={null}
      onChange={({ typeId, siteId }) => {
        if (siteId) form.setMaterialSiteId(siteId);
        form.materialTypeId = typeId;
      }}
    />
  );
});
