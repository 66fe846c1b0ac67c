import { resource } from '@demo/engine/resource';

export const supplierPlans = resource('job-production-plans', {
  filters: { 'material-supplier': 'job-production-plan-material-sites.material-site.material-supplier' },
});
