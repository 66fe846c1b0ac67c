import type { IncludeTree } from '@data/records/includes';

/** The filter for plays, which are the templates of objectives. */
export const PLAYS = { 'is-template': true };

export const OBJECTIVE_INCLUDE: IncludeTree = [
  'organization',
  'project',
  'parent',
  'owner',
  'sales-responsible-person',
  'latest-objective-status-post',
  { 'objective-stakeholder-classifications': ['stakeholder-classification'] },
  { 'key-results': ['owner', 'customer-success-responsible-person', { comments: ['created-by'] }] },
];
