import { MATERIAL_TYPE_CATEGORIES } from '@lib/constants/materials';
import { DateInput } from '@ui/dates/date-input';
import { FormSection } from '@ui/forms/form-section';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import type { DraftFormProps } from './change-editors';
import { ScopeSelect } from './choice-selects';

const BASE_MATERIALS = MATERIAL_TYPE_CATEGORIES.map((name) => ({ value: name, label: name }));

export const ScopeFields = observer(function ScopeFields({ form, customerId }: DraftFormProps) {
  return (
    <FormSection title="Which plans" description="A plan must match everything that you fill in." columns={2}>
      <DateInput {...form.field('scopeStartOnMin', { label: 'First start date' })} isClearable />
      <DateInput {...form.field('scopeStartOnMax', { label: 'Last start date' })} isClearable />

      <ScopeSelect
        {...form.field('scopeProjectIds', { label: 'Projects' })}
        load={(options) => options.onPlans(customerId, 'project')}
      />
      <ScopeSelect
        {...form.field('scopeStatuses', { label: 'Statuses' })}
        load={(options) => options.statusesOnPlans(customerId)}
      />
      <ScopeSelect
        {...form.field('scopePlannerIds', { label: 'Planners' })}
        load={(options) => options.onPlans(customerId, 'planner')}
      />
      <ScopeSelect
        {...form.field('scopeMaterialSiteIds', { label: 'Material sites' })}
        load={(options) => options.onPlans(customerId, 'materialSite')}
      />
      <MultiSelect<string>
        {...form.field('scopeUltimateMaterialTypes', { label: 'Base materials' })}
        options={BASE_MATERIALS}
        blankLabel="Any"
      />
      <ScopeSelect
        {...form.field('scopeMaterialTypeIds', { label: 'Material types' })}
        load={(options) => options.onPlans(customerId, 'material_type')}
      />
    </FormSection>
  );
});
