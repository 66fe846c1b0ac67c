import { Route } from '@core/router/route';
import { requireThat } from '@session/guards/require-that';
import { firmOfPage, isSupplierOf } from '../firms';

/** Opens only for the supplier that needs this file. */
export class FirmExportRoute extends Route {
  private readonly firm = firmOfPage(this.routeName);

  override behaviours = [
    requireThat((user) => user.isAdmin || (!!this.firm && isSupplierOf(this.firm, user.materialSupplier))),
  ];
}
