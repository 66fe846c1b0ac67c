import { lookUp } from '@lib/values/objects';

const MODEL_NAMES = {
  template_id: 'job-production-plan',
  job_site_id: 'job-site',
  material_site_id: 'material-site',
  material_type_id: 'material-type',
} as const;

/** The record type whose id a filter holds, spelt as the store knows it. */
export function modelNameForFilterKey(key: string): (typeof MODEL_NAMES)[keyof typeof MODEL_NAMES] | null {
  return lookUp(MODEL_NAMES, key) ?? null;
}
