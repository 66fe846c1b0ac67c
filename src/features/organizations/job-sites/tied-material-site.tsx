import { useParam } from '@core/router/use-route';
import { useQueryAll } from '@data/loading/use-query-all';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import type { Maybe } from '@lib/values/presence';
import type { JobSite } from '@records/jobs/job-site';
import { addressField, readAddress } from '@ui/addresses/address-field';
import type { FormController } from '@ui/forms/form-controller';
import { observer } from 'mobx-react-lite';

const TYPE = 'job-site.form.material-site';

/**
 * Links a job site to the material site at the same place. If the job site has no address, or only that of the former material
 * site, it gets that of the chosen one.
 */
export const TiedMaterialSite = observer(function TiedMaterialSite({
  form,
}: {
  form: FormController<JobSite>;
}) {
  const field = form.field('materialSiteId');

  const materialSites = useQueryAll(TYPE, { filter: { broker: useParam('branch_id') }, sort: 'name' });

  function tieTo(id: string | null) {
    const find = (siteId: Maybe<string>) => materialSites.value?.find((each) => each.id === siteId);
    const { address, materialSiteId } = form.model;
    const [former, chosen] = [find(materialSiteId), find(id)];

    field.onChange(id);
    if (chosen && (!address || address === former?.address))
      addressField(form, 'address').onChange(readAddress(chosen, 'address'));
  }

  return (
    <RecordPicker
      {...field}
      model={TYPE}
      from={materialSites}
      only={({ isActive }) => isActive}
      labelOf="name"
      descriptionOf="address"
      hint="For work at a plant, a quarry or a stockpile."
      blankLabel="None"
      isClearable
      onChange={tieTo}
    />
  );
});
