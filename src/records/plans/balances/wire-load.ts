import type { Numeric } from '@lib/numbers/parse-number';

/** A planned or a hauled truck load, as the server sends it. */
export interface WireLoad {
  readonly at: string;
  /** Tons. */
  readonly quantity: Numeric;
  readonly material_site_id: number | null;
  readonly material_type_id: number | null;
  /** The kind of site where the truck is loaded. */
  readonly start_site_type: 'MaterialSite' | 'JobSite';
}
