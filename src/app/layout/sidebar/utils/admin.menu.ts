import { AdminFooterSideMenus, AdminSideMenus as AdminProducts } from '@app/shared/data/admin.menu';
import type { SideMenu } from '@app/shared/models/side.menu';

/** The back office in the classic menu: the same pages, in one column. */
export const AdminSideMenus: SideMenu[] = [...AdminProducts, ...AdminFooterSideMenus];
