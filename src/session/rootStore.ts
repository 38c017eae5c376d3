import { makeAutoObservable } from "mobx";

/** Handed to the app's store provider beside the other shared stores. */
export const RootStore = makeAutoObservable({ isLogin: false });
