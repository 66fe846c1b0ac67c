import { belongsTo, boolean, day, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { joinPresent } from '@lib/text/join';

export const OBJECTIVE_STATUSES = [
  'unknown',
  'not_started',
  'on_track',
  'behind',
  'completed',
  'abandoned',
] as const;

export const COMMITMENT_OPTIONS = ['committed', 'aspirational'] as const;

/** A goal of an organization. A template is a "play", from which users create goals. */
export class Objective extends record(
  'objective',
  {
    name: string,
    nameSummaryExplicit: string,
    description: string,
    commitment: string<(typeof COMMITMENT_OPTIONS)[number]>(),
    status: string,
    startOn: day,
    endOn: day,
    isTemplate: boolean({ default: false }),
    templateScope: string<'organization' | 'project' | 'match_all'>(),
    /** The progress as a fraction: 1 means done. */
    completionPercentageCalculated: number({ readOnly: true }),

    organization: belongsTo('organization', { polymorphic: true }),
    project: belongsTo('project'),
    owner: belongsTo('user'),
    salesResponsiblePerson: belongsTo('user'),
    parent: belongsTo(['objective', 'key-result']),
    latestObjectiveStatusPost: belongsTo('post', { readOnly: true }),
    children: hasMany('objective', { inverse: 'parent' }),
    keyResults: hasMany('key-result', { inverse: 'objective' }),
    objectiveStakeholderClassifications: hasMany('objective-stakeholder-classification', {
      inverse: 'objective',
    }),
  },
  { is: ['commentable'] },
) {
  get label(): string {
    return joinPresent([this.nameSummaryExplicit, this.name], ' - ');
  }

  get isAbandoned(): boolean {
    return this.status === 'abandoned';
  }
}
