/** The key in the interface storage of the base materials that plan screens start with. */
export const DEFAULT_MATERIAL_TYPES = 'defaultSelectedUltimateMaterialTypes';
