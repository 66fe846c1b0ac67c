import { Route } from '@core/router/route';
import { enforceCurrentUserIsManagerOfTrucker } from '@session/guards/guards';

export class CertificationsSectionRoute extends Route {
  override behaviours = [enforceCurrentUserIsManagerOfTrucker()];
}
