import { AdminFooterSideMenus, AdminSideMenus as AdminProducts } from '@app/core/pages/admin.menu';
import type { SideMenu } from '@app/core/pages/side.menu';

/** The back-office menu of the classic interface: the same pages, in one column. */
export const AdminSideMenus: SideMenu[] = [...AdminProducts, ...AdminFooterSideMenus];
