import { lookUp } from '@lib/values/objects';

const MODEL_NAMES = {
  template_id: 'job-production-plan',
  job_site_id: 'job-site',
  material_site_id: 'material-site',
  material_type_id: 'material-type',
} as const;

/** Returns the record type of a filter that holds an id, such as "customer". */
export function modelNameForFilterKey(key: string): (typeof MODEL_NAMES)[keyof typeof MODEL_NAMES] | null {
  return lookUp(MODEL_NAMES, key) ?? null;
}
