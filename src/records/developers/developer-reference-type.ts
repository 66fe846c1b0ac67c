import { belongsTo, meta, string, set } from '@core/store/fields';
import { record } from '@data/records/record';

/** A kind of value that a developer wants to see on its plans or projects, such as a contract number. */
export class DeveloperReferenceType extends record('developer-reference-type', {
  name: string,
  subjectTypes: set<string>(),
  developer: belongsTo('developer'),
  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get currentUserCanDestroy(): boolean | undefined {
    return this.meta.current_user_can_destroy;
  }
}
