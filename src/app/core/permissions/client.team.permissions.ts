/*
 * Keeps the permissions that one company can give to its team in an NgRx feature. Loading or
 * refreshing names the company and empties the list if that company is a new one. The set action
 * then stores the list, flattened first if it comes in the form that roles use. Selectors read the
 * list and derive from it whether the company has a team and may manage it.
 */
import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

/** A permission that a company can give to its team. */
export interface TeamPermission {
  id: number;
  name: string;
  entityType?: string;
  screen?: string;
  parentId?: number | null;
  accessLevel?: string;
}

/** A team permission, as stored in a role. */
export interface RolePermission {
  permission: Omit<TeamPermission, 'accessLevel'>;
  accessLevel: string;
}

export const CLIENT_TEAM_PERMISSIONS = 'client-team-permissions';

const companyProps = props<{ companyId: number }>();

export const loadAvailableTeamPermissions = createAction(
  '[Platform Client Team] Load Avaialabe Team Permissions',
  companyProps,
);
export const refreshAvailableTeamPermissions = createAction(
  '[Platform Client Team] Refresh Avaialabe Team Permissions',
  companyProps,
);
/**
 * The reducer has no case for this action, so the list and `hasLoaded` stay as they were.
 */
export const loadAvailableTeamPermissionsFailure = createAction(
  '[Platform Client Team] Load Avaialabe Team Permissions Failure',
  props<{ message: string }>(),
);
/**
 * The flag tells the two shapes apart: `true` sends each entry through `flattenPermission`,
 * `false` stores the list as it is.
 */
export const setAvailableTeamPermissions = createAction(
  '[Platform Client Team] Set Avaialabe Team Permissions',
  props<
    | { permissions: RolePermission[]; reArrangePermissions: true }
    | { permissions: TeamPermission[]; reArrangePermissions: false }
  >(),
);
export const loadAvailableTeamPermissionsFromStore = createAction(
  '[Platform Client Team] Load Avaialabe Team Permissions from Store',
);

/**
 * Copies the fields by name, so anything else that a role's permission carries stays out of the
 * store.
 */
export const flattenPermission = ({ permission, accessLevel }: RolePermission): TeamPermission => {
  const { id, name, entityType, screen, parentId } = permission;
  return { id, name, entityType, screen, parentId, accessLevel };
};

interface TeamPermissionsState {
  permissions: TeamPermission[];
  /** The company that the permissions belong to. */
  companyId: number | null;
  /** Until then, an empty list means nothing. */
  hasLoaded: boolean;
}

export const initialClientTeamPermissionState: TeamPermissionsState = {
  permissions: [],
  companyId: null,
  hasLoaded: false,
};

/**
 * With company 7 loaded, loading 7 again keeps its list on screen, while loading 8 gives an empty
 * list with `hasLoaded` false. The set action carries no company, so its list counts for the
 * company named last.
 */
const feature = createFeature({
  name: CLIENT_TEAM_PERMISSIONS,
  reducer: createReducer(
    initialClientTeamPermissionState,
    on(loadAvailableTeamPermissions, refreshAvailableTeamPermissions, (state, { companyId }) =>
      state.companyId === companyId ? state : { ...initialClientTeamPermissionState, companyId },
    ),
    on(setAvailableTeamPermissions, (state, action) => ({
      ...state,
      permissions: action.reArrangePermissions ? action.permissions.map(flattenPermission) : action.permissions,
      hasLoaded: true,
    })),
  ),
  extraSelectors: ({ selectPermissions, selectHasLoaded }) => ({
    /** Whether the company has a single user, and could turn that into a team. */
    companyHasNoTeam: (state: Record<string, any>) => selectHasLoaded(state) && !selectPermissions(state).length,
    // Also false until the list has loaded. The name has to match exactly.
    companyHasManageTeamAccess: (state: Record<string, any>) =>
      selectPermissions(state).some(({ name }) => name === 'Manage Team'),
  }),
});

export const clientTeamPermissionsFeature = feature;
export const getAvailableTeamPermissions = feature.selectPermissions;
export const companyHasManageTeamAccess = feature.companyHasManageTeamAccess;
export const companyHasNoTeam = feature.companyHasNoTeam;
