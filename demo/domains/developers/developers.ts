import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { crawlHints } from '@demo/engine/crawl-hints';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';
import { membershipsOf, membersOf } from '../people/members';

/** Whether the user may manage a developer. Administrators, the branch's members and the developer's own managers may. */
function manages(developer: Row | undefined, { user }: Context): boolean {
  if (!developer) return false;

  return (
    user.flag('is-admin') ||
    developer.many('broker').some((branch) => membersOf(branch).includes(user)) ||
    membershipsOf(developer).some((each) => each.one('user') === user && each.text('kind') === 'manager')
  );
}

const managesOwner = (row: Row, context: Context) => manages(row.one('developer'), context);

function refuseWhileUsed(row: Row, type: string, key: string, detail: string): void {
  if (row.db.where(type, { [key]: row }).length > 0) throw invalid({ base: detail });
}

export const developerRules = resource('developers', {
  required: ['name', 'broker'],
  filters: { name: (developer, { text }) => containsText(developer.text('name'), text) },
  meta: {
    current_user_can_manage_reference_types: manages,
    current_user_can_manage_certified_weighers: manages,
    current_user_can_manage_trucker_certification_classifications: manages,
    current_user_can_manage_projects: manages,
  },
  onDelete: (developer) => refuseWhileUsed(developer, 'projects', 'developer', 'It still has projects.'),
});

export const certifiedWeighers = resource('developer-certified-weighers', {
  required: ['developer', 'user'],
  meta: {
    can_delete: (weigher) =>
      weigher.db.where('job-production-plans', { 'certified-weigher': weigher }).length === 0,
  },
});

export const referenceTypes = resource('developer-reference-types', {
  required: ['developer', 'name'],
  meta: { current_user_can_destroy: managesOwner },
  onDelete: (type) =>
    refuseWhileUsed(type, 'developer-references', 'developer-reference-type', 'References still use it.'),
});

export const references = resource('developer-references', {
  required: ['developer-reference-type', 'subject', 'value'],
});

export const classifications = resource('developer-trucker-certification-classifications', {
  required: ['developer', 'name'],
  dependents: ['certifications'],
  meta: { current_user_can_destroy: managesOwner, current_user_can_create_certifications: managesOwner },
});

export const truckerCertifications = resource('developer-trucker-certifications', {
  required: ['developer', 'classification', 'trucker'],
  dependents: ['multipliers'],
  meta: { current_user_can_create_multipliers: managesOwner },
  validate(certification) {
    const endOn = certification.text('end-on');
    if (endOn && endOn < certification.text('start-on'))
      throw invalid({ 'end-on': 'must not be before the start' });
  },
});

export const multipliers = resource('developer-trucker-certification-multipliers', {
  required: ['developer-trucker-certification', 'trailer', 'multiplier'],
  meta: {
    current_user_can_destroy: (multiplier, context) =>
      manages(multiplier.one('developer-trucker-certification.developer'), context),
  },
});

export const creditedTimeCards = resource('time-cards', {
  filters: { developer: 'job-production-plan.developer', 'shift-date': 'job-schedule-shift.start-date' },
});

export const developerCrawlHints = crawlHints({
  routes: {
    'reference-types.show': {
      params: (db) => ({ reference_type_id: db.get('developer-reference-types', 1) }),
    },
    'trucker-certification-classifications.show': {
      params: (db) => ({
        classification_id: db.get('developer-trucker-certification-classifications', 1),
        certification_id: db.get('developer-trucker-certifications', 1),
      }),
    },
  },
});
