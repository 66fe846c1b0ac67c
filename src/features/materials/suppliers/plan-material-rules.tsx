import type { MaterialSupplier } from '@records/materials/material-supplier';
import type { MaterialSite } from '@records/sites/material-site';
import type { FormController } from '@ui/forms/form-controller';
import { FormSection } from '@ui/forms/form-section';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { observer } from 'mobx-react-lite';

/** The rules that limit the material types of plans. If a rule is blank, the plan's other settings decide. */
export const PlanMaterialRules = observer(function PlanMaterialRules({
  form,
  of,
}: {
  form: Pick<FormController<object>, 'fieldOf'>;
  of: MaterialSupplier | MaterialSite;
}) {
  return (
    <FormSection title="Materials on plans">
      <YesNoInput
        {...form.fieldOf(of, 'planRequiresSupplierSpecificMaterialTypes', {
          label: "Plans must use the supplier's own types",
        })}
        isClearable
      />
      <YesNoInput
        {...form.fieldOf(of, 'planRequiresSiteSpecificMaterialTypes', {
          label: "Plans must use the site's own types",
        })}
        isClearable
      />
    </FormSection>
  );
});
