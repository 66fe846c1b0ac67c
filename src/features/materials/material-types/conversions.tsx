import { assign } from '@core/reactive/assign';
import type { RouteMember } from '@core/router/route-member';
import { validates } from '@core/validation/validates';
import {
  MaterialSitePicker,
  MaterialSupplierPicker,
  MaterialTypePicker,
} from '@features/record-controls/pickers/material-pickers';
import { SessionUser } from '@session/user/session-user';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

const supplierIdOf = (route: RouteMember) => route.param('material_supplier_id');
const required = { rules: validates.presence() };

/** The screens where a supplier says which of its materials are the same as another supplier's. */
export const screens = referenceScreens(
  referenceList({
    type: 'material-type-conversion',
    title: 'Material Type Conversions',
    kind: 'Conversion',
    icon: 'material-type',
    about: "A conversion says that a supplier's own material is the same as another supplier's.",
    query: {
      include:
        'material-supplier,material-site,material-type,foreign-material-supplier,foreign-material-site,foreign-material-type',
    },
    scope(route) {
      const materialSupplierId = supplierIdOf(route);

      return { filter: { 'material-supplier': materialSupplierId }, values: { materialSupplierId } };
    },
    canEdit: (route) => route.use(SessionUser).isManagerOfMaterialSupplier,
    canDelete: () => true,
    fields: {
      materialTypeId: {
        ...required,
        label: 'Own material',
        show: (_, { materialType }) => materialType?.displayName,
        input: (props, { materialSupplierId }) => (
          <MaterialTypePicker {...props} supplierId={materialSupplierId} />
        ),
      },
      materialSiteId: {
        label: 'Own site',
        show: (_, { materialSite }) => materialSite?.name,
        input: (props, { materialSupplierId }) => (
          <MaterialSitePicker {...props} supplierId={materialSupplierId} isClearable />
        ),
      },
      foreignMaterialSupplierId: {
        ...required,
        label: 'Other supplier',
        show: (_, { foreignMaterialSupplier }) => foreignMaterialSupplier?.name,
        input: (props, conversion) => (
          <MaterialSupplierPicker
            {...props}
            only={({ id }) => id !== conversion.materialSupplierId}
            onChange={(id: string) => {
              // The chosen material and site belong to the supplier that was chosen before.
              if (id !== props.value)
                assign(conversion, { foreignMaterialTypeId: null, foreignMaterialSiteId: null });
              props.onChange(id);
            }}
          />
        ),
      },
      foreignMaterialTypeId: {
        ...required,
        label: "Other supplier's material",
        show: (_, { foreignMaterialType }) => foreignMaterialType?.displayName,
        input: (props, { foreignMaterialSupplierId: supplierId }) => (
          <MaterialTypePicker {...props} {...{ supplierId }} isDisabled={!supplierId} />
        ),
      },
      foreignMaterialSiteId: {
        label: "Other supplier's site",
        show: (_, { foreignMaterialSite }) => foreignMaterialSite?.name,
        input: (props, { foreignMaterialSupplierId: supplierId }) => (
          <MaterialSitePicker {...props} {...{ supplierId }} isDisabled={!supplierId} isClearable />
        ),
      },
    },
  }),
);
