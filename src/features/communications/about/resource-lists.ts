import type { RouteName } from '@core/router/route-name';
import { titleFromRoute } from '@lib/labels/key-labels';
import type { IconName } from '@ui/icons/icon-registry';

interface ResourceList {
  route: RouteName;
  title: string;
  icon: IconName;
}

const ICONS: Partial<Record<RouteName, IconName>> = {
  'about.equipment-classifications': 'equipment',
  'about.labor-classifications': 'laborer',
  'about.trailer-classifications': 'trailer',
  'about.project-cost-classifications': 'project',
  'about.project-resource-classifications': 'project',
  'about.project-revenue-classifications': 'project',
  'about.material-types': 'material-type',
  'about.service-types': 'wrench',
  'about.unit-of-measures': 'balance-scale',
  'about.shift-feedback-reasons': 'star',
  'about.job-production-plan-cancellation-reason-types': 'job-production-plan',
  'about.incident-tags': 'tag',
};

/** The reference data that appears all over the client. */
export const RESOURCE_LISTS = Object.entries(ICONS).map(([route, icon]): ResourceList => ({
  route: route as RouteName,
  title: titleFromRoute(route),
  icon,
}));
