import { Route } from '@core/router/route';
import { ErrorReports } from '@platform/error-reports/error-reports';

/** Leads to the board, because people may still have this old address in their bookmarks. */
export class MovementBetaRoute extends Route {
  override beforeModel(): void {
    this.use(ErrorReports).error(
      'User tried to access equipment movement requirement beta route. Redirected to main equipment movement route',
    );
    this.replaceWith('browse.branches.show.equipment-movement-requirements');
  }
}
