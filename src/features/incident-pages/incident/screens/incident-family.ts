import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';

/** The pages that have incidents. `subject` is what a new incident is about. `afterAbandon` opens after one is abandoned. */
const FAMILIES = [
  {
    parent: `${CUSTOMER}.job-production-plans.show`,
    subject: 'job-production-plan',
    param: 'job_production_plan_id',
    afterAbandon: `${CUSTOMER}.job-production-plans.show`,
  },
  {
    parent: `${CUSTOMER}.management`,
    subject: 'customer',
    param: 'customer_id',
    afterAbandon: '~incidents.show',
  },
  { parent: `${BRANCH}.management`, subject: 'broker', param: 'branch_id', afterAbandon: '~incidents' },
  {
    parent: `${MATERIAL_SUPPLIER}.material-sites.show`,
    subject: 'material-site',
    param: 'material_site_id',
    afterAbandon: '~incidents',
  },
  {
    parent: `${TRUCKER}.shifts.show`,
    subject: 'tender-job-schedule-shift',
    param: 'shift_id',
    afterAbandon: '~incidents.show',
  },
] as const;

/** Returns the entry of the page. Undefined if the address has only the incident's id. */
export function familyOf(routeName: string) {
  return FAMILIES.find(({ parent }) => routeName.startsWith(`${parent}.`));
}
