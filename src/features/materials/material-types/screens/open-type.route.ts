import { ServerError } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { MATERIAL_TYPE_SHOW_INCLUDES } from '@records/materials/material-type';
import { leadOn } from '@session/navigation/lead-on';
import { ADMIN, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';

/** Leads from a type's short address to its page: its supplier's, or the administrators' if it has no supplier. */
export class OpenTypeRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const [type] = yield* this.use(Store).query('material-type', {
      filter: { id: this.param('material_type_id') },
      include: MATERIAL_TYPE_SHOW_INCLUDES.join(','),
    });
    if (!type) throw new ServerError([{ status: '404', detail: 'The material type was not found.' }]);

    const supplier = type.materialSupplier;
    if (supplier) {
      yield* supplier.load('broker');
      yield* leadOn(this, `${MATERIAL_SUPPLIER}.material-types.show`, {
        params: {
          branch_id: supplier.brokerId ?? '',
          material_supplier_id: supplier.id,
          material_type_id: type.id,
        },
      });
    } else if (this.use(SessionUser).isAdmin) {
      yield* leadOn(this, `${ADMIN}.material-types.show`, { params: { material_type_id: type.id } });
    }
    return type;
  });
}
