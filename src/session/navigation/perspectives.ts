// The routes under which an organization's, a user's or the administrators' screens are nested.
export const BRANCH = 'browse.branches.show';
export const CUSTOMER = 'browse.branches.show.customers.show';
export const TRUCKER = 'browse.branches.show.truckers.show';
export const DEVELOPER = 'browse.branches.show.developers.show';
export const MATERIAL_SUPPLIER = 'browse.branches.show.material-suppliers.show';
export const USER = 'browse.users.show';
export const ADMIN = 'browse.admin';
